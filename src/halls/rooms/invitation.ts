import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { CGameMgr } from '#play/router.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type DGameResp, parseJsonObject } from '#protocol/envelope.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIConfirmJoin } from './confirm-join.tsx';

const SEARCH_SCREENS: readonly ScreenName[] = ['MatchFight', 'MatchGame'];

/** Another game that is opened meanwhile would leave the search running beside it. */
export const isSearching = (): boolean => SEARCH_SCREENS.some((name) => uicenter.checkShowUI(name));

/** Each game's join dialog, game screen and result. */
const GAME_SCREENS: ScreenName[][] = [
  ['UIConfimJoin', 'GoGame', 'GoResult'],
  ['UICCConfimJoin', 'CChessGame', 'CChessResult'],
  ['UIChessConfirmJoin', 'ChessGame', 'ChessResult'],
  ['UICheckersConfirmJoin', 'CheckersGame', 'CheckersResult'],
  ['GoBangConfimJoin', 'GoBangGame', 'GoBangResult'],
  ['ConfirmJoin', 'SudokuGame', 'SudokuResult'],
];

/** Puts a friend's invitation to the player. */
export class FriendsInteraction {
  friendsInvite(message: DGameResp): void {
    if (isSearching()) return;
    const invitation = parseJsonObject(message.body);
    if (!invitation) {
      // The answer to an invitation of the player's own.
      if (message.code !== GameRespCode.SUCCESS && message.msg) uicenter.createWaitBox(message.msg);
      return;
    }
    const kind = Number(invitation.type);
    const refuse = () => void CGameMgr.refuseInvite(kind, message.group_id ?? '');
    const accept = () => {
      // A game may have begun while the question stood.
      if (!CGameMgr.checkFree()) return refuse();
      this.refuseOthers(message.group_id);
      this.clearView();
      void CGameMgr.startJoin(String(invitation.roomId), kind);
    };
    // The server would refuse the new game, once this one had been closed for it.
    if (uicenter.isEngaged) refuse();
    else CSystemMessageMgr.showFightInvite(String(invitation.name ?? ''), kind, accept, refuse);
  }

  /** The friend whose rules he was reading would wait in vain. The same friend may have invited him again. */
  private refuseOthers(gameId: string | undefined): void {
    for (const [rules] of GAME_SCREENS) {
      const dialog = rules && uicenter.getUI(rules);
      if (!(dialog instanceof UIConfirmJoin) || !dialog.data.isInvite || dialog.data.gameId === gameId) continue;
      void CGameMgr.refuseInvite(dialog.data.gameKind, dialog.data.gameId);
    }
  }

  clearView(): void {
    for (const name of GAME_SCREENS.flat()) uicenter.removeUI(name);
  }
}

export const frinedsInteration = new FriendsInteraction();
