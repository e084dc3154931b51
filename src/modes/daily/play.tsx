/*
 * Runs a try at a daily puzzle, or steps through the champion's answer on a board that takes no
 * moves. The data decides which when the screen loads: an answer to watch becomes a `Review`, and
 * everything later branches on whether that exists. A finished try goes through `report`, which
 * hands in the result, tells the other daily screens to refresh and opens the result dialog above
 * this screen. That dialog comes back through `rePlay` or `close`. Subclasses supply the table,
 * the labels and the way an answer is read.
 */
import { ChevronLeft, Crown, LogOut, Menu } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { HttpResult } from '#net/http/result.ts';
import type { GameLine } from '#play/model/line.ts';
import { GameResult } from '#play/model/result.ts';
import { BarButtons, type GameAction, GameHeader, GameLayout, GameMenu } from '#play/screen/layout.tsx';
import { plainMenuRows } from '#play/screen/menu.ts';
import { Review } from '#play/screen/review.ts';
import { ReviewBar } from '#play/screen/review-bar.tsx';
import { type DailyAttempt, type DailyKind, TryStatus } from '#protocol/replies/daily.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { IconButton } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Facts, factsOf } from '../puzzles/facts.tsx';
import { handIn } from '../puzzles/hand-in.ts';
import { TryScreen } from '../puzzles/try-screen.tsx';
import css from './daily.module.css';
import { DDaily } from './requests.ts';
import { type DailyPlayData, SHORTAGE_OFFER, showResult, TryStarter } from './ways.ts';

/** What differs between the games' daily play screens. */
export interface DailyPlayTable {
  readonly kind: DailyKind;
  /** Every game has the menu while an answer is watched. */
  readonly hasMenuInTry: boolean;
  /** Whether a step past either end of a watched answer says so. */
  readonly tellsOfEnds: boolean;
  /**
   * May be given an empty string, when the data has neither a submitted answer nor a game record.
   */
  readAnswer(answer: string): GameLine;
  /** A board that shows the line and takes no move. */
  watchBoard(line: GameLine): ComponentChildren;
}

export interface DailyLabels {
  title: string;
  /** Under the title. */
  notes: readonly string[];
  /** Above the board, by the name of each label. */
  facts: Readonly<Record<string, string>>;
}

/**
 * An undefined name becomes an empty one, so the text does not show the word "undefined".
 */
function Solver({ name = '' }: { name: string | undefined }) {
  return (
    <div class={css.solver} data-name="img_ob_info">
      <Crown size={40} aria-hidden />
      <Text name="label_ob_name" size="l" bold clip>{`${name}的`}</Text>
      <Tag name="label_ob_labeltag" tone="gold">
        冠军解法
      </Tag>
    </div>
  );
}

/** A try at a daily puzzle, or the champion's answer step by step. */
export abstract class DailyPlay extends TryScreen<DailyAttempt, DailyPlayData> {
  protected abstract readonly table: DailyPlayTable;
  protected readonly leaveQuestion = '是否退出练习！';
  /** The cursor over the answer that is watched; none in a try. */
  @observable protected review: Review | undefined = undefined;
  @observable private showsMenu = false;

  protected abstract labels(): DailyLabels;

  override onLoadCompleted(data: DailyPlayData): void {
    // False or undefined for a try, and a line when watching. `||` also passes over an empty
    // submitted answer, so the game record is used in its place.
    const line = data.isOb && this.table.readAnswer(data.submitAnswer || data.chessBook || '');
    this.showsMenu = false;
    // `Review` takes a function that returns a list of lines; here it is the one answer.
    this.review = line ? new Review(() => [line]) : undefined;
    if (line) {
      // A watched answer needs no running game, so it is stopped rather than started.
      this.game.stop();
    } else {
      this.startTry(data);
    }
  }

  /**
   * Watching leaves nothing to lose, so it never counts as work, whatever the base class would
   * say.
   */
  override get hasWork(): boolean {
    return !this.review && super.hasWork;
  }

  /** A try is left only by its button. */
  override onBackPress(): void {
    // With no menu open this changes nothing, so the back press does not close a watched answer
    // either.
    this.showsMenu = false;
  }

  /** A new try at the same puzzle. `onRestarted` runs once it has been granted. */
  async rePlay(onRestarted?: () => void): Promise<void> {
    const { data, table } = this;
    // Data without a question id cannot be started again, and the call then does nothing. The
    // callback is only passed on; the result dialog uses it to close itself once the new try is
    // granted.
    if (data.questionId) await new TryStarter(this, table.kind).checkAndStart(data, SHORTAGE_OFFER, onRestarted);
  }

  /**
   * A watched answer closes at once. A try is left in the way that the base class has for it.
   */
  protected override leave(): void {
    if (this.review) this.close();
    else super.leave();
  }

  /**
   * `handIn` calls `send` and says through `isRepeat` whether this is another attempt. If the
   * result is not handed in, the method stops here: no dialog opens and the menu is left as it
   * was.
   */
  protected async report(result: GameResult): Promise<void> {
    const isWin = result === GameResult.WIN;
    if (!(await handIn(this, (isRepeat) => this.send(isWin, isRepeat))).ok) return;
    this.showsMenu = false;
    // Whatever is not a win was sent as failed, so it is shown as a loss; a draw, for example,
    // arrives at the dialog as `LOSS`.
    showResult(this.table.kind, { dailyGame: this, result: isWin ? GameResult.WIN : GameResult.LOSS });
  }

  /** A try can be submitted once, so an unanswered one is looked for first. */
  private async send(isWin: boolean, isRepeat: boolean): Promise<HttpResult> {
    const { kind } = this.table;
    const { questionId } = this.data;
    const status = isWin ? TryStatus.solved : TryStatus.failed;
    // On a first attempt there is nothing to look for, so the history is not asked.
    const arrived = isRepeat ? await DDaily.findInHistory(questionId, status, kind) : undefined;
    // A history that already holds this try stands in for the reply, and nothing is submitted
    // again.
    const reply = arrived ?? (await DDaily.reqDailySubmit(questionId, status, this.game.answer, kind));
    if (reply.ok) {
      // Both events are sent whether the try was submitted now or found in the history. The hall
      // loads its day again, and the history may change its tab.
      Dispatcher.dispatch(UI_EVENT.REFRESH_DAILY_HALL);
      Dispatcher.dispatch(UI_EVENT.REFRESH_DAILY_ERR);
    }
    return reply;
  }

  private renderMenu() {
    // Opened in the game's own layer group, like the other daily screens.
    const settings = () => uicenter.show('GoSetting', UILayer.dialog, { group: GAME_GROUPS[this.table.kind] });
    return <GameMenu rows={plainMenuRows(() => this.leave(), settings)} onClose={() => (this.showsMenu = false)} />;
  }

  /**
   * Draws the watched answer. The way back is in the header here, so the bar holds the stepping
   * controls and the menu button alone.
   */
  private renderAnswer(review: Review, { title, notes }: DailyLabels, top: ComponentChildren, more: GameAction) {
    const { table } = this;
    const back = <IconButton name="btn_back" icon={ChevronLeft} label="返回" onTap={() => this.leave()} />;
    return (
      <GameLayout
        kind={table.kind}
        skin={this.game.skinStyle}
        header={<GameHeader title={title} notes={notes} leading={back} />}
        top={top}
        bottom={<Solver name={this.data.submitAnswerName} />}
        boardAspect={this.game.boardAspect}
        board={table.watchBoard(review.line)}
        canMove={false}
        bar={
          <>
            <ReviewBar review={review} moveSound={undefined} silentEnds={!table.tellsOfEnds} />
            <BarButtons actions={[more]} />
          </>
        }
      />
    );
  }

  render() {
    // Chooses between the two layouts below. The menu lies over either of them.
    const { review } = this;
    const labels = this.labels();
    const leave = { name: 'btn_back', icon: LogOut, label: '退出', onTap: () => this.leave() };
    const more = { name: 'btn_more', icon: Menu, label: '更多', onTap: () => (this.showsMenu = true) };
    // Applies to a try only; `renderAnswer` is given `more` whatever the table says.
    const actions = this.table.hasMenuInTry ? [leave, more] : [leave];
    const top = <Facts>{factsOf(labels.facts)}</Facts>;
    return (
      <>
        {review ? this.renderAnswer(review, labels, top, more) : this.renderTry({ ...labels, top, actions })}
        {this.showsMenu && this.renderMenu()}
      </>
    );
  }
}
