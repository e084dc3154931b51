import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isRefusal, tellFailure, telling } from '#net/http/failure.ts';
import type { HttpFailure } from '#net/http/result.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { CGameMgr } from '#play/router.ts';
import { PassType, type PlayableKind } from '#protocol/kinds.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { uiloading } from '#ui/busy-lock.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { buyLife } from './life.tsx';

interface ChallengeTable {
  readonly kind: PlayableKind;
  /** Where the tip says that a level is still running. */
  readonly placeText: string;
  /** Opens the game's play screen. */
  play(level: DEndgameGame): void;
}

/** The ways into a level of a game whose levels cost life points. */
export class Challenge {
  readonly kind: PlayableKind;

  constructor(private readonly table: ChallengeTable) {
    this.kind = table.kind;
  }

  /** The server's refusal is taken as a lack of life points. */
  open(from: Screen<unknown>, code: string, onOpened?: () => unknown): Promise<void> {
    const onFailure = (reply: HttpFailure) => (isRefusal(reply) ? this.offerLife() : tellFailure(reply));
    return this.request(from, code, onFailure, onOpened);
  }

  async offerRunningLevel(from: Screen<unknown>, onOpened?: () => unknown): Promise<void> {
    const reply = await from.own(telling(LHttpAPI.reqRushGameInfo(this.kind)));
    const code = reply.ok && reply.data;
    if (!code) return;
    const enter = () => this.request(from, code, tellFailure, onOpened);
    CSystemMessageMgr.showrReconnectGame(this.table.placeText, enter, { isLevel: true });
  }

  private request(
    from: Screen<unknown>,
    code: string,
    onFailure: (reply: HttpFailure) => void,
    onOpened?: () => unknown,
  ) {
    return from.oneAtATime(async () => {
      const reply = await from.busy(uiloading.hearOut(LHttpAPI.reqCheckPointInfo(code, this.kind, PassType.NORMAL)));
      if (!reply.ok) return onFailure(reply);
      // A game may have begun meanwhile, which the level would cover.
      if (!reply.data || !CGameMgr.checkFree()) return;
      this.table.play(reply.data);
      onOpened?.();
    }, this);
  }

  private offerLife(): void {
    uicenter.createSelectorBox2({
      title: '购买生命值',
      content: '您的生命值不足，请购买生命值',
      refuseText: '购买',
      agreeText: '取消',
      leftIsMain: true,
      leftCallBack: () => buyLife(this.kind, () => Dispatcher.dispatch(UI_EVENT.REFRESH_COM_ENDGAME_HP)),
    });
  }
}
