import { enterRoom, type RoomRule } from '#play/model/room.ts';
import { type PlayableKind, RoomType } from '#protocol/kinds.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import type { PlainScreen, ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The way into a game against the computer on this device. */
export class ComputerGame {
  constructor(
    readonly kind: PlayableKind,
    private readonly gameScreen: PlainScreen,
    /** The unfinished game, for the games that are resumed from the hall. */
    readonly saved: () => RoomRule | undefined = () => undefined,
  ) {}

  play(rule: RoomRule, remove: readonly ScreenName[] = []): void {
    enterRoom(RoomType.AI, { rule });
    uicenter.show(this.gameScreen, UILayer.sceneTop, { group: GAME_GROUPS[this.kind], remove });
  }

  resumeOr(levelChoice: PlainScreen): void {
    const saved = this.saved();
    if (saved) this.play(saved);
    else opens(levelChoice)();
  }
}
