/*
 * Connects the names of the card screens with the data each one takes and the class that draws it.
 * The type declaration and the registration use the same keys, so a new screen needs an entry in
 * both.
 */
import type { CardKind, CardOrder } from '#protocol/replies/cards.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICardTicket } from './invoices/request.tsx';
import { UICardSupplementaryInformation } from './level-review.tsx';
import { UICardMore } from './orders/codes.tsx';
import { UICardOrder } from './orders/detail.tsx';
import { UICardOrderList } from './orders/list.tsx';
import { UICChessCardHall } from './shop/cchess-shop.tsx';
import { type CardContactData, UICardContact } from './shop/contact.tsx';
import { UICardHall } from './shop/go-shop.tsx';

/**
 * Merges into the registry's own interface. The CardOrder screen takes just a number because it
 * loads the order, while CardMore and CardTicket are handed the order itself.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    CardHall: undefined;
    CChessCardHall: undefined;
    CardContact: CardContactData;
    CardOrderList: { type: CardKind };
    CardOrder: { orderNo: string };
    CardMore: CardOrder;
    CardTicket: CardOrder;
    CardSupplementaryInformation: undefined;
  }
}

registerScreens({
  CardHall: UICardHall,
  CChessCardHall: UICChessCardHall,
  CardContact: UICardContact,
  CardOrderList: UICardOrderList,
  CardOrder: UICardOrder,
  CardMore: UICardMore,
  CardTicket: UICardTicket,
  CardSupplementaryInformation: UICardSupplementaryInformation,
});
