/*
 * Runs one endgame level, from fetching it to reporting the pass and showing the result. The
 * screen loads the level from the server and gives it to a `LineGame`, which judges the moves and
 * calls back once with a win or a loss. A win is handed in before the result opens, while a loss
 * opens it at once. The result screen gets this screen as `gameScene`, so it can restart or close
 * the level beneath it.
 */
import { Crown, LogOut, RotateCcw, Trophy } from 'lucide-preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { HintBags } from '#modes/levels/hint-bags.ts';
import { reportLevel } from '#modes/levels/requests.ts';
import { showPassReward } from '#modes/levels/rewards.tsx';
import { handIn, isHandingIn } from '#modes/puzzles/hand-in.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { PlayerPanel } from '#play/screen/player-panel.tsx';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { levelCode, wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { otherColor } from '#rules/stones/model.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoBoard } from '../../board/board.tsx';
import { ownPlayer, PuzzleLayout, promptOf, StoneTag } from '../layout.tsx';
import { LineGame } from './line-game.ts';

const kind = GameKind.go;
const group = uiCreateGroup.go;

export interface GoLevelResult {
  code: string;
  isWin: boolean;
  levelNum: number;
  /** 0 when there is none. */
  nextLevel: number;
  maxLevel: number;
  /** Seconds. */
  passTime?: number;
  rank?: number;
  /**
   * The game screen itself, still open under the result: a retry restarts it, and going back
   * closes it.
   */
  gameScene: { close(): void; onStartplayClick(): void };
}

export interface GoLevelData {
  /** The chapter's. */
  code: string;
  nowNum: number;
  allNum: number;
}

/**
 * Serves the chapter map and also the result screen, which calls it with the next level's number.
 */
export function playLevel(data: GoLevelData): void {
  uicenter.show('GoEndgameGame', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku });
}

export class UIGoEndgameGame extends Screen<GoLevelData> {
  /**
   * Undefined until the level has loaded. Until then there is no prompt, rival or stone tag, and a
   * replay only shows a message.
   */
  @observable private gameInfo: DEndgameGame | undefined = undefined;
  /**
   * A loss has nothing to report, so its result needs no server reply and carries `nextLevel` 0.
   */
  private readonly game = new LineGame((isWin) =>
    isWin ? this.reportPass() : this.showResult({ isWin, nextLevel: 0 }),
  );
  private readonly bags = new HintBags(this, kind, 'ComEndgameShopBuyItem');

  override bgmType(): BgmType {
    return BgmType.go;
  }

  /**
   * There is work from the level's arrival until its result is showing.
   */
  override get hasWork(): boolean {
    return !!this.gameInfo && !uicenter.checkShowUI('GoEndgameOver');
  }

  /**
   * The old level is cleared before the new one is asked for, so its moves and hint count don't
   * show during the wait. The release hook stops the line's pending reply when the screen goes.
   */
  override onLoadCompleted(): void {
    this.gameInfo = undefined;
    this.bags.count = 0;
    this.game.clear();
    this.onRelease(() => this.game.release());
    void this.load();
  }

  onStartplayClick(): void {
    // A restart during the hand-in would reopen a board whose pass is still being reported.
    if (isHandingIn(this)) return;
    if (this.gameInfo) this.game.restart();
    else uicenter.createWaitBox('数据有误请刷新游戏');
  }

  private get levelCode(): string {
    return levelCode(this.data.code, this.data.nowNum);
  }

  private async load(): Promise<void> {
    const reply = await this.own(telling(LHttpAPI.reqCheckPointInfo(this.levelCode, kind, PassType.NORMAL)));
    if (!reply.ok) return;
    // The line is set up before `gameInfo`, because the render takes a present `gameInfo` as the
    // sign that `playColor` and the board are ready.
    this.game.load(reply.data);
    this.bags.count = reply.data.tips;
    this.gameInfo = reply.data;
  }

  /** The board is shut as well: the stage's lock may lift before a slow reply. */
  private async useHint(): Promise<void> {
    const { game } = this;
    // During the computer's delay a hint would be spent on the computer's own move, as
    // `playExpected` makes whichever move comes next.
    if (!game.nowPeoplePlay) return;
    game.board.awaitPlay();
    const isSpent = await this.busy(this.bags.spend(this.levelCode));
    // A spent hint makes the right move just as if the player had found it, so it can also finish
    // the level. If none was spent, the board opens again for the same turn.
    if (isSpent) game.playExpected();
    else game.board.startPlay(game.playColor);
  }

  private async reportPass(): Promise<void> {
    // Taken once before the wait, so a repeated report names the same level as the first.
    const { levelCode: code } = this;
    const reply = await handIn(this, async (isRepeat) => {
      const answer = await reportLevel({ code, kind, passType: PassType.NORMAL, isPass: true }, isRepeat);
      // Only an accepted report changes the progress, so only then is the refresh event sent.
      if (answer.ok) Dispatcher.dispatch(UI_EVENT.REFRESH_COM_ENDGAME_LEVEL);
      return answer;
    });
    if (!reply.ok) return;
    // A reply without data still counts as a pass, with no time or rank and a next point of 0.
    const pass = reply.data ?? {};
    this.showResult({
      isWin: true,
      nextLevel: wholeLevel(pass.nextPoint ?? 0),
      passTime: pass.passTime,
      rank: pass.rank,
    });
    // Follows the result, so the reward comes after the screen it belongs to has been shown.
    showPassReward(pass, this.gameInfo?.smallPointCode ?? '', group);
  }

  /**
   * The level number comes from the loaded level's code, not from the `nowNum` that was asked for.
   */
  private showResult(outcome: Pick<GoLevelResult, 'isWin' | 'nextLevel' | 'passTime' | 'rank'>): void {
    const { code, allNum: maxLevel } = this.data;
    const data = {
      ...outcome,
      code,
      maxLevel,
      levelNum: wholeLevel(this.gameInfo?.smallPointCode ?? 0),
      gameScene: this,
    };
    uicenter.show('GoEndgameOver', UILayer.sceneTop, { data, group, tween: false });
  }

  private showRanking(): void {
    const data = { bigPointCode: this.data.code, smallCode: this.gameInfo?.smallPointCode, gameType: kind };
    uicenter.show('ComEndgameBigRank', UILayer.sceneTop, { data, group, tween: false });
  }

  private rival({ smallPointCode, smallPointTitle: name }: DEndgameGame) {
    // Each tenth level has a crowned rival: 20 % 10 is 0 and gives the crown, 21 % 10 is 1 and
    // gives none.
    const face = wholeLevel(smallPointCode) % 10 === 0 ? Crown : undefined;
    const tag = <StoneTag color={otherColor(this.game.playColor)} />;
    return <PlayerPanel side="top" player={{ name, rank: 'AI', isComputer: true, face }} isTurn={false} tag={tag} />;
  }

  render() {
    const { gameInfo: level, game } = this;
    const title = level ? `${level.bigPointTitle}    第${level.smallPointCode}关` : '残局闯关';
    const ranking = <IconButton name="btn_rank" icon={Trophy} label="排行榜" onTap={() => this.showRanking()} />;
    const tag = level && <StoneTag color={game.playColor} />;
    return (
      <PuzzleLayout
        board={game.board}
        picture={<GoBoard board={game.board} numbers={false} />}
        title={title}
        trailing={ranking}
        task={level && <span data-name="label_tips">{promptOf(game.playColor)}</span>}
        top={level && this.rival(level)}
        bottom={<PlayerPanel side="bottom" player={ownPlayer()} isTurn={false} tag={tag} />}
        actions={[
          { name: 'btn_back', icon: LogOut, label: '返回', onTap: () => this.close() },
          { name: 'btn_replay', icon: RotateCcw, label: '重来', onTap: () => this.onStartplayClick() },
          { ...this.bags.button(() => this.oneAtATime(() => this.useHint())), name: 'btn_kit' },
        ]}
      />
    );
  }
}
