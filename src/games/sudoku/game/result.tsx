/*
 * Shows how a played sudoku game ended and offers the ways on from there. The data passed at
 * opening carries the live game, the end message and two callbacks, and render derives picture,
 * score and buttons from them. Room type decides which follow-up games are offered, while match
 * mode decides between an animation and the answer board. Ways that start something else from here
 * first leave the old game's UI; going back and playing again are handed to the caller's
 * callbacks.
 */
import type { ComponentChildren } from 'preact';
import { Dispatcher, stageBus, TABLE_EVENT, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { type ResultButton, ResultCard, signed } from '#play/dialogs/result.tsx';
import { NO_COMPETITION } from '#play/kind-manager.ts';
import { GameResult } from '#play/model/result.ts';
import { DRoom, setJoinRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import type { DGameEnd } from '#protocol/game.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { SUDOKU_UI_TYPE } from '#rules/sudoku/model.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CSudoku } from '../match/controller.ts';
import { CsudokuMgr } from '../match/manager.ts';
import { AnswerBoard } from './answer-board.tsx';
import { COIN_ROOMS } from './seat.tsx';

export interface SudokuResultData {
  game: CSudoku;
  dgameEnd: DGameEnd;
  result: GameResult;
  /** The user's change of score or coins. */
  sc?: number;
  /** The board as it stood at the end. */
  subimtAnswer: string;
  /**
   * Runs after this screen has closed itself.
   */
  backCallBack(): void;
  /**
   * Bound straight to the button: this class neither closes the screen nor leaves the game around
   * it.
   */
  fightAgainCallBack(): void;
}

/**
 * Names of the animations that picture() plays for each result; a solo game plays 'over' instead.
 */
const PLAQUES = {
  [GameResult.WIN]: 'win',
  [GameResult.DRAW]: 'draw',
  [GameResult.LOSS]: 'loss',
  [GameResult.UNKNOWN]: 'void',
};

/** The result of a sudoku game that the user has played, and the ways on from it. */
export class UISudokuGameResult extends Screen<SudokuResultData> {
  private get isAtSeatTable(): boolean {
    return CsudokuMgr.uitype === SUDOKU_UI_TYPE.SEAT;
  }

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  /**
   * The balance is reloaded only when sc came with the result, and an sc of 0 counts as having
   * come. When the user himself leaves the table, the screen goes back as if he had pressed the
   * button; another player's leaving is ignored.
   */
  override onLoadCompleted({ sc }: SudokuResultData): void {
    if (sc !== undefined) reloadPlayer();
    this.listen(Dispatcher, TABLE_EVENT.LEAVE_TABLE, ({ from_id }) => from_id === DUser.playerId && this.onBackPress());
    stageBus.event(UI_EVENT.REFRESH_HALL_ACTIVITY_POT);
  }

  override onBackPress(): void {
    this.close();
    this.data.backCallBack();
  }

  /**
   * At a seat table the seat is given up before the UI goes. Both ids are compared with undefined,
   * so an id of 0 would still count. The game's id and kind are read before leaving, and the same
   * game is then opened for watching.
   */
  private onReviewClick(): void {
    const { game } = this.data;
    const { gameId = '', gameKind } = game;
    const { ruleId, deskId } = CTableMgr;
    if (this.isAtSeatTable && ruleId !== undefined && deskId !== undefined)
      CTableMgr.leaveTable(gameKind, ruleId, deskId);
    game.leaveGameUI();
    CGameMgr.startWatch(gameId, gameKind);
  }

  private changeRival(): Promise<void> {
    this.data.game.leaveGameUI();
    return CGameMgr.startFast(GameKind.sudoku);
  }

  /**
   * Keeps the present join rule but replaces its gameMinute with the length of the game just
   * played, so a 900 game leads to a search for another 900. The competition comes from ctp, with
   * NO_COMPETITION standing in when the end message has none.
   */
  private nextMatch(): Promise<void> {
    const { game, dgameEnd } = this.data;
    setJoinRule({ ...DRoom.joinRule, gameMinute: game.gameInfo?.tm });
    game.leaveGameUI();
    return CGameMgr.startMatch(false, GameKind.sudoku, dgameEnd.ctp ?? NO_COMPETITION);
  }

  /**
   * A MATCH room always offers an appeal, and a next game only when showLayout is exactly 0, so
   * missing matchInfo means no next game. Elsewhere the user can play again; a change of rival is
   * left out where the opponent belongs to the room, as with friends or at a seat table.
   */
  private roomButtons(): ResultButton[] {
    const { game, fightAgainCallBack } = this.data;
    if (game.roomType === RoomType.MATCH) {
      const onTap = () => uicenter.show('UIAppealBox', UILayer.dialog, { data: { gameId: game.gameId ?? '' } });
      const appeal = { name: 'btn_appeal', text: '申诉', onTap };
      const next = { name: 'btn_nextMatch', text: '下一局', main: true, onTap: () => this.nextMatch() };
      return DRoom.matchInfo?.showLayout === 0 ? [next, appeal] : [appeal];
    }
    const again = { name: 'btn_fight_again', text: '再来一局', main: true, onTap: fightAgainCallBack };
    if (game.isFriendRoom || this.isAtSeatTable) return [again];
    return [again, { name: 'btn_change_rival', text: '换个对手', onTap: () => this.changeRival() }];
  }

  private picture(): ComponentChildren {
    const { game, result, subimtAnswer } = this.data;
    if (game.matchMode !== MatchMode.Speed) {
      return <Animation of={SkeAnimPath.sudoku_Result} animations={[game.isSolo ? 'over' : PLAQUES[result]]} />;
    }
    // Every result but LOSS takes the winning look here, DRAW and UNKNOWN included.
    const isWin = result !== GameResult.LOSS;
    // A 0 stands for an empty cell, so clashes are marked only on a lost board that was filled to
    // the end. One remaining 0 turns the marking off.
    const marksClash = !isWin && !subimtAnswer.includes('0');
    return <AnswerBoard isWin={isWin} puzzle={game.gameInfo?.b ?? ''} answer={subimtAnswer} marksClash={marksClash} />;
  }

  /**
   * Without sc there is neither message nor score. In MoreSpeed the message is dropped even with
   * sc, and the title speaks of a total instead of the room's coins or points.
   */
  render() {
    const { game, sc, dgameEnd } = this.data;
    const hasSeveral = game.matchMode === MatchMode.MoreSpeed;
    const roomTitle = COIN_ROOMS.includes(game.roomType) ? '金币:' : '积分:';
    return (
      <ResultCard
        picture={this.picture()}
        message={sc !== undefined && !hasSeveral && dgameEnd.rr}
        scoreTitle={hasSeveral ? '总积分:' : roomTitle}
        score={sc === undefined ? undefined : signed(sc)}
        buttons={[
          ...this.roomButtons(),
          { name: 'btn_review', text: '复盘', onTap: () => this.onReviewClick() },
          { name: 'btn_back', text: '返回', onTap: () => this.onBackPress() },
        ]}
      />
    );
  }
}
