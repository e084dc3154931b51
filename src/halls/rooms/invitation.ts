import { Owner } from '#engine/owner.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { CGameMgr } from '#play/router.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type DGameResp, parseJsonObject } from '#protocol/envelope.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIConfirmJoin } from './confirm-join.tsx';

const isSearching = (): boolean => uicenter.open.some(({ name }) => name === 'MatchFight' || name === 'MatchGame');

/** Between a search and its game nothing is open for a moment. */
const PAUSE_MS = 500;

/** Each game's join dialog, game screen and result. */
const GAME_SCREENS: Record<PlayableKind, readonly [rules: ScreenName, game: ScreenName, result: ScreenName]> = {
  [GameKind.go]: ['UIConfimJoin', 'GoGame', 'GoResult'],
  [GameKind.cchess]: ['UICCConfimJoin', 'CChessGame', 'CChessResult'],
  [GameKind.chess]: ['UIChessConfirmJoin', 'ChessGame', 'ChessResult'],
  [GameKind.checkers]: ['UICheckersConfirmJoin', 'CheckersGame', 'CheckersResult'],
  [GameKind.gobang]: ['GoBangConfimJoin', 'GoBangGame', 'GoBangResult'],
  [GameKind.sudoku]: ['ConfirmJoin', 'SudokuGame', 'SudokuResult'],
};

/** Puts a friend's invitation to the player. */
export class FriendsInteraction extends Owner {
  /** They have come during a search. */
  private kept: readonly DGameResp[] = [];

  friendsInvite(message: DGameResp): void {
    const invitation = parseJsonObject(message.body);
    if (!invitation) {
      // The answer to an invitation of the player's own.
      if (message.code !== GameRespCode.SUCCESS && message.msg) uicenter.createWaitBox(message.msg);
      return;
    }
    const { group_id: gameId = '' } = message;
    const kind = Number(invitation.type);
    // It is pushed again after a login, and he may have said yes.
    if (CGameMgr.isShowing(gameId, kind)) return;
    if (isSearching()) {
      this.keep(message);
      return;
    }
    const refuse = () => void CGameMgr.refuseInvite(kind, gameId);
    const accept = () => {
      uicenter.giveWay();
      // A game may have begun while the question stood.
      if (!CGameMgr.checkFree()) return refuse();
      this.refuseOthers(gameId);
      this.clearView();
      void CGameMgr.startJoin(String(invitation.roomId), kind);
    };
    if (uicenter.takesQuestions) CSystemMessageMgr.showFightInvite(String(invitation.name ?? ''), kind, accept, refuse);
    else refuse();
  }

  /** They were another account's. */
  forget(): void {
    this.release();
    this.kept = [];
  }

  /** He may give the search up. If it finds a game, that refuses. */
  private keep(message: DGameResp): void {
    this.kept = [...this.kept, message];
    this.release();
    this.watch(isSearching, (searching) => !searching && this.after(PAUSE_MS, this.goOn));
  }

  private goOn(): void {
    const { kept } = this;
    this.forget();
    for (const message of kept) this.friendsInvite(message);
  }

  private get openRules(): UIConfirmJoin[] {
    const dialogs = Object.values(GAME_SCREENS).map(([rules]) => uicenter.getUI(rules));
    return dialogs.filter((dialog) => dialog instanceof UIConfirmJoin);
  }

  /** The friend whose rules he was reading would wait in vain. The same friend may have invited him again. */
  private refuseOthers(gameId: string): void {
    for (const { data } of this.openRules)
      if (data.isInvite && data.gameId !== gameId) void CGameMgr.refuseInvite(data.gameKind, data.gameId);
  }

  clearView(): void {
    for (const name of Object.values(GAME_SCREENS).flat()) uicenter.removeUI(name);
  }
}

export const frinedsInteration = new FriendsInteraction();
