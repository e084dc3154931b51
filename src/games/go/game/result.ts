/*
 * Shows how a go game ended, with extra content for two room types. If the data carries
 * `resultPlayerInfo`, the title, score and message come from the contest; otherwise the message is
 * the base one, and a score appears for match rooms only. The buttons depend on the room type
 * instead, so SOLVE rooms get their own three.
 */
import { reloadPlayer } from '#net/pay/balance.ts';
import { type ResultButton, UIGameResult } from '#play/dialogs/result.tsx';
import type { ResultData } from '#play/online/dialogs.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { goAdapter } from '../online/controller.ts';

/** How a life-and-death contest went. */
export interface ContestOutcome {
  winName: string;
  loseName: string;
  isSelfWin: boolean;
  mineCorret: number;
  otherCorret: number;
  allQestionNum: number;
}

export interface GoResultData extends ResultData {
  resultPlayerInfo?: ContestOutcome;
}

/**
 * `mineCorret` and `otherCorret` are already seen from the player's side, so just the names are
 * picked by `isSelfWin`.
 */
export function contestLines(outcome: ContestOutcome): string {
  const { winName, loseName, isSelfWin, mineCorret, otherCorret, allQestionNum } = outcome;
  const [own, other] = isSelfWin ? [winName, loseName] : [loseName, winName];
  const total = `题 (共${allQestionNum}题)`;
  return `${own} 本方答对${mineCorret}${total}\n\n${other}  对方答对${otherCorret}${total}`;
}

/** `sc` holds both players' changes, and does not say whose is which. */
export function contestScore(sc: string, isSelfWin: boolean): string {
  // Text that is no number counts as 0, and a string without a comma gives 0 for both. The winner
  // is taken to own the larger number and the loser the smaller: '8,-3' gives '+8' or '-3'.
  const parts = sc.split(',').map((part) => Number.parseInt(part, 10) || 0);
  const [a = 0, b = 0] = parts.length > 1 ? parts : [];
  if (isSelfWin) return `+${Math.max(a, b)}`;
  return a || b ? `-${Math.abs(Math.min(a, b))}` : '0';
}

export class UIGoResult extends UIGameResult<GoResultData> {
  protected readonly adapter = goAdapter;
  protected readonly showsRankChange = true;

  override bgmType(): BgmType {
    return BgmType.go;
  }

  /**
   * Fetches the player again, since the game may have changed the balance shown elsewhere.
   */
  override onLoadCompleted(data: GoResultData): void {
    super.onLoadCompleted(data);
    reloadPlayer();
  }

  protected override scoreTitle(): string | undefined {
    return this.data.resultPlayerInfo && '金币:';
  }

  /**
   * Two values are named `sc`: a contest reads the string with both changes from `dgameEnd`, a
   * match the player's own number. That one needs a plus sign added, as 12 gives '+12', while -12
   * brings its minus along.
   */
  protected override scoreText(): string | undefined {
    const { sc, dgameEnd, resultPlayerInfo, game } = this.data;
    if (resultPlayerInfo) return contestScore(dgameEnd?.sc ?? '', resultPlayerInfo.isSelfWin);
    if (sc === undefined || game?.roomType !== RoomType.MATCH) return undefined;
    return sc >= 0 ? `+${sc}` : String(sc);
  }

  protected override message() {
    const { resultPlayerInfo } = this.data;
    return resultPlayerInfo ? contestLines(resultPlayerInfo) : super.message();
  }

  /**
   * Going on searches for a new opponent through the fast start of go, and needs the finished game
   * for that.
   */
  protected override buttons(): ResultButton[] {
    const { game } = this.data;
    if (game?.roomType !== RoomType.SOLVE) return super.buttons();
    const next = () => this.searchAgain(game, () => CGameMgr.startFast(GameKind.go));
    return [
      { name: 'btn_continue_challenge', text: '继续挑战', main: true, onTap: next },
      { name: 'btn_look_error', text: '查看错题', onTap: () => this.showWrongAnswers() },
      { name: 'btn_back', text: '返回', onTap: () => this.onBackPress() },
    ];
  }

  /**
   * Opens the list first and then leaves the result by the same way as the back button.
   */
  private showWrongAnswers(): void {
    uicenter.show('GoSolveLibList', UILayer.sceneTop, { data: { index: 1 } });
    this.onBackPress();
  }
}
