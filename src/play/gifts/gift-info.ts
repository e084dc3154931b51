/*
 * Sends gifts over the socket, hears those that are given and animates them. `giveGift` leaves the
 * wait for an answer to `seePaid`, while `addReceive` turns messages of the same operation into
 * plain gifts for its handler, which can pass them to `onReceiveGift`. Balances are reloaded when
 * a gift is received and also when a request gets no answer.
 */
import { switches } from '#core/storage/switches.ts';
import { DUser } from '#core/user.ts';
import { asText } from '#core/util/objects.ts';
import type { Owner } from '#engine/owner.ts';
import type { Point } from '#engine/stage.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { hear } from '#net/socket/hear.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { type GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { DGift, DGiftGive, DGiftReceive } from '#protocol/replies/gifts.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { giftSkeletons } from '#ui/anim/gift-skeletons.tsx';
import { type AnimationBox, SkeletonMgr } from '#ui/anim/skeleton-manager.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DRoom } from '../model/room.ts';
import { reqGiftList } from './requests.ts';

const FLIGHT_MS = 1000;
/** This gift lands a little to the right when it flies leftwards. */
const OFF_CENTRE = { gift: 11, shift: 50 };
const SCENES: Partial<Record<RoomType, DMallSignScene>> = {
  [RoomType.OBSERVAL]: DMallSignScene.WATCH_GAME,
  [RoomType.MATCH]: DMallSignScene.COMPETITION_GAME,
};

/**
 * Shared by all boxes and only counted up, so two flights of the same gift have different tags and
 * the end of one does not remove the other.
 */
let flights = 0;

/**
 * 'gift11' gives 11. Text that is not a number after the replacement gives NaN, which equals no
 * gift's number.
 */
export function giftNumber({ num }: { num: string }): number {
  return Number(num.replace('gift', ''));
}

/** Without an answer it may have been paid all the same. */
async function seePaid(requestId: string): Promise<void> {
  const answer = await answerTo(GameOp.GIVE_GIFTS, requestId);
  if (!answer) reloadPlayer();
}

export const DGiftInfo = {
  req: reqGiftList,

  giveGift(gameId: string | undefined, receivePlayerId: string, { productId, propsId }: DGift, type: GameKind): void {
    // Room types without an entry in `SCENES`, such as FAST, are sent as NOT_COMPETITION_GAME.
    const scene = SCENES[DRoom.roomType] ?? DMallSignScene.NOT_COMPETITION_GAME;
    const gift = { type, propsId, productId, givePlayerId: DUser.playerId, receivePlayerId, scene } satisfies DGiftGive;
    const requestId = CSocket.send(GameOp.GIVE_GIFTS, gift, gameId);
    // An empty id means that nothing was sent, so there is no answer to wait for.
    if (!requestId) uicenter.createWaitBox('网络连接失败，请稍后再试');
    else void seePaid(requestId);
  },

  /** Hears every gift for as long as `owner` lives; `gameId` is absent outside games. A refusal is shown here. */
  addReceive(owner: Owner, handler: (gift: DGiftReceive, gameId: string | undefined) => void): void {
    hear(owner, GameOp.GIVE_GIFTS, (body, message) => {
      if (body) {
        const { givePlayerId, receivePlayerId, num } = body;
        // `giftNumber` calls `replace` on `num`, and seats are matched to the player ids by strict
        // equality, so the fields go through `asText` first.
        const gift = { givePlayerId: asText(givePlayerId), receivePlayerId: asText(receivePlayerId), num: asText(num) };
        handler(gift, message.group_id || undefined);
      } else if (message.msg) {
        uicenter.createWaitBox(message.msg);
      }
    });
  },

  /** Flies the gift between two points of the box, and brings the player's balances up to date. */
  onReceiveGift(gift: DGiftReceive, box: AnimationBox, from: Point, to: Point): void {
    // This stands before the early return, so the balances are reloaded even when effects are off
    // or the gift has no skeletons.
    reloadPlayer();
    const number = giftNumber(gift);
    // Equal x counts as leftwards.
    const isRightwards = from.x < to.x;
    const skeletons = giftSkeletons(number, isRightwards);
    if (!skeletons || !switches.gift.effect) return;
    const { flight, arrival } = skeletons;
    const tag = String(++flights);
    // Gift 11 flying from x 200 to 90 lands at 140; from x 0 it lands at 90.
    const landing = number === OFF_CENTRE.gift && !isRightwards ? { x: to.x + OFF_CENTRE.shift, y: to.y } : to;
    SkeletonMgr.play(flight, box, from, { loop: true, tag }).moveTo(landing, FLIGHT_MS, () => {
      // The flight loops and would stay at the landing point if it were not removed. The arrival
      // reuses the tag but plays without looping.
      SkeletonMgr.removeSk(flight, tag);
      SkeletonMgr.play(arrival, box, landing, { tag });
    });
  },
};
