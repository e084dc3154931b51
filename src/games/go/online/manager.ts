/*
 * Provides the one shared Go manager, whose factory makes a new `CGo`, and passes computer-game
 * settings to the match game's `computer`.
 */
import type { AiSettings } from '#play/kind-manager.ts';
import { BoardGameMgr } from '#play/online/manager.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CGo } from './controller.ts';

export class C_GoMgr extends BoardGameMgr<CGo> {
  startAi(settings: AiSettings): void {
    this.getMatchGame().computer.startAi(settings);
  }
}

export const CGOMgr = new C_GoMgr(GameKind.go, () => new CGo());
