import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { GameController } from './controller.ts';

/** Whether the held game is among the user's favourites. It has its own life, as it goes on after the game's end. */
export class Favourite extends Owner {
  /** Unknown until the server has answered. */
  @observable isSet: boolean | undefined = undefined;
  private askedFor: string | undefined;

  constructor(private readonly game: GameController) {
    super();
  }

  /** A failed request is tried again with the game's next record. */
  async load(): Promise<void> {
    const { gameId, gameKind } = this.game;
    if (!gameId || gameId === this.askedFor) return;
    this.release();
    this.isSet = undefined;
    this.askedFor = gameId;
    const reply = await this.own(LHttpAPI.reqGameExt(gameId, gameKind));
    if (reply.ok) this.isSet = !!reply.data?.favorite;
    else this.askedFor = undefined;
  }

  async toggle(): Promise<void> {
    if (this.isSet !== undefined) await (this.isSet ? this.remove() : this.add());
  }

  async add(): Promise<void> {
    const { gameId, gameKind } = this.game;
    if (!gameId) return;
    const reply = await this.own(LHttpAPI.reqAddFavorite(gameId, gameKind));
    if (reply.ok) this.isSet = true;
    uicenter.createWaitBox(reply.ok ? '收藏成功' : reply.msg);
  }

  private async remove(): Promise<void> {
    const { gameId, gameKind } = this.game;
    if (!gameId) return;
    const reply = await this.own(LHttpAPI.reqCancelFavorite(gameId, gameKind));
    if (reply.ok) this.isSet = false;
    uicenter.createWaitBox(reply.ok ? '取消收藏' : reply.msg);
  }
}
