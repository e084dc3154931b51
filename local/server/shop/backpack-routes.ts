/*
 * Serves the player's backpack: two lists of what he has and one request that puts an item into
 * use. What he has is put together anew for each request, from the standard items followed by the
 * shop's products that he has bought or has on loan. The SHELVES table links a product's shelf to
 * the numbers used by the requests and to the part of a skin it changes.
 */
import { GameKind, isPlayableKind, PLAYABLE_KINDS } from '#protocol/kinds.ts';
import {
  type BackpackItem,
  DEFAULT_HEAD_FRAME,
  DItemType,
  DItemUseType,
  EPackageType,
} from '#protocol/replies/backpack.ts';
import type { Context } from '../context.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { PROPS, type Prop, Shelf, STANDARD_STYLE } from './catalogue.ts';
import { Inventory } from './inventory.ts';

/**
 * A shop product fits this type as it is, while the standard items carry no bigPic.
 */
type Belonging = Pick<Prop, 'productId' | 'productName' | 'shelf' | 'chessType' | 'style'> & { bigPic?: string };

const NO_LIMIT = -1;

/**
 * The first list filters by tab, the second by props. Where skinPart is undefined, the item is not
 * worn as part of a game's skin.
 */
const SHELVES = {
  [Shelf.boards]: { tab: EPackageType.BOARD, props: DItemType.BOARD, skinPart: 'boardNum' },
  [Shelf.pieces]: { tab: EPackageType.PIECE, props: DItemType.PIECE, skinPart: 'piectNum' },
  [Shelf.tools]: { tab: EPackageType.ITEM, props: DItemType.KIT, skinPart: undefined },
  [Shelf.frames]: { tab: EPackageType.DECORATE, props: DItemType.HEADERBOX, skinPart: undefined },
} as const;

/** Their ids lie above those of the shop's products. */
function standard(shelf: Shelf, chessType: GameKind, productName: string, style: string): Belonging {
  // Shelf and game together make the id: on the boards shelf (3), a game numbered 5 would give
  // 9000 + 300 + 5 = 9305. Ids stay distinct while game numbers are below 100.
  return { productId: 9000 + shelf * 100 + chessType, productName, shelf, chessType, style };
}

/** What every player owns from the start. */
const STANDARD = [
  ...PLAYABLE_KINDS.flatMap((kind) => [
    standard(Shelf.boards, kind, '经典棋盘', STANDARD_STYLE),
    standard(Shelf.pieces, kind, '经典棋子', STANDARD_STYLE),
  ]),
  standard(Shelf.frames, GameKind.unknown, '经典头像框', DEFAULT_HEAD_FRAME),
];

export function backpackRoutes(routes: Routes, ctx: Context): void {
  const inventory = ctx.service(Inventory);
  const countOf = (player: Player, { productId }: Belonging) => inventory.count(player.playerId, productId);
  const loanOf = (player: Player, { productId }: Belonging) => inventory.timeLeft(player.playerId, productId);
  // The standard items come first, and a product that is both bought and on loan is listed once.
  const belongings = (player: Player) => [
    ...STANDARD,
    ...PROPS.filter((prop) => countOf(player, prop) || loanOf(player, prop)),
  ];

  function itemOf(player: Player, owned: Belonging): BackpackItem {
    const { productId, productName, shelf, chessType, style, bigPic } = owned;
    const { props, skinPart } = SHELVES[shelf];
    // Buying beats borrowing: with a count above 0 the left side is false and the result is -1,
    // even if a loan still runs. An item on loan only shows the time that is left.
    const remainTime = (countOf(player, owned) === 0 && loanOf(player, owned)) || NO_LIMIT;
    const item = { propsId: productId, name: productName, props, type: chessType, remainTime };
    if (skinPart && isPlayableKind(chessType)) {
      // Styles are compared within one game and one part, since the same style name is used for
      // several games.
      const inUse = player.skins[chessType][skinPart] === style;
      return { ...item, num: style, status: inUse ? DItemUseType.USE : DItemUseType.UNKNOW };
    }
    // Frames show their style as the picture path; what remains are the tools, which are counted.
    return shelf === Shelf.frames ? { ...item, smallPic: style } : { ...item, bigPic, count: countOf(player, owned) };
  }

  routes.get('api/player/backPack', ({ player, params }) => {
    const kind = params.kind('type');
    const tab = params.int('propsType');
    // Items without a game of their own pass for whichever game was asked about.
    return belongings(player)
      .filter(({ shelf, chessType }) => SHELVES[shelf].tab === tab && (!chessType || chessType === kind))
      .map((owned) => itemOf(player, owned));
  });

  routes.get('api/player/getAvatarProductList', ({ player, params }) => {
    const type = params.int('type');
    return belongings(player)
      .filter(({ shelf }) => SHELVES[shelf].props === type)
      .map((owned) => itemOf(player, owned));
  });

  routes.get('api/player/backPackUpdate', ({ player, params }) => {
    const propsId = params.int('propsId');
    const { shelf, chessType, style } =
      belongings(player).find(({ productId }) => productId === propsId) ?? refuse('您还没有该物品');
    const { skinPart } = SHELVES[shelf];
    const players = ctx.service(Players);
    // The computed key is boardNum or piectNum, so the other part is not named in the change.
    if (skinPart && isPlayableKind(chessType)) players.equip(player.playerId, chessType, { [skinPart]: style });
    else if (shelf === Shelf.frames) players.update(player.playerId, { avatarBox: style });
    else refuse('该物品不能装备');
  });
}
