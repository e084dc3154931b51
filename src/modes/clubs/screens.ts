/*
 * Makes the club screens known to the UI registry under their class names, so that other modules
 * can open one by its name through uicenter.show without importing its class. The interface gives
 * the type of data for each name, and the call at the end supplies the classes. The registration
 * runs when this module is imported, so that must happen before a club screen is shown.
 */
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { ClubKind, DClubTableInfo } from '#protocol/replies/clubs.ts';
import { registerScreens } from '#ui/registry.ts';
import type { ClubContext } from './api.ts';
import { UIClubHall } from './hall.tsx';
import { UIClubGameHistory, UIClubHistory } from './histories.tsx';
import { UIClubInside } from './inside.tsx';
import { type ClubFounding, UIClubCreate, UIClubJoin } from './joining.tsx';
import { UIClubMember } from './members.tsx';
import { type TablePurchase, UIClubGift } from './purchase.tsx';
import { UIClubExamine } from './requests.tsx';
import { UIClubGameBefore } from './rule-setup.tsx';
import { UIClubFinde, UIClubPassword } from './search.tsx';
import type { SeatWish } from './seating.ts';
import { UIClubNotice, UIClubSet, UIClubSetChange } from './settings.tsx';
import { type BookChoice, UIClubChessBook } from './table/book-choice.tsx';
import { UIClubSuccess, type WaitingRoomData } from './table/waiting-room.tsx';

/**
 * Merges into the registry's own interface and exists for the type checker only. A new screen
 * needs an entry both here and in the call below.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    UIClubHall: ClubKind;
    UIClubCreate: ClubFounding;
    UIClubJoin: ClubKind;
    UIClubHistory: ClubKind;
    UIClubExamine: ClubKind;
    UIClubInside: ClubContext;
    UIClubMember: ClubContext;
    UIClubGameHistory: ClubContext;
    UIClubNotice: ClubContext;
    UIClubSet: Id;
    UIClubSetChange: DClubTableInfo;
    UIClubGift: TablePurchase;
    UIClubFinde: ClubContext;
    /**
     * The data is itself a function, which the dialog calls with the typed password.
     */
    UIClubPassword: (typed: string) => unknown;
    UIClubGameBefore: SeatWish;
    UIClubSuccess: WaitingRoomData;
    UIClubChessBook: BookChoice;
  }
}

registerScreens({
  UIClubHall,
  UIClubCreate,
  UIClubJoin,
  UIClubHistory,
  UIClubExamine,
  UIClubInside,
  UIClubMember,
  UIClubGameHistory,
  UIClubNotice,
  UIClubSet,
  UIClubSetChange,
  UIClubGift,
  UIClubFinde,
  UIClubPassword,
  UIClubGameBefore,
  UIClubSuccess,
  UIClubChessBook,
});
