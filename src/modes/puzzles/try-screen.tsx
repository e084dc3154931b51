/*
 * Carries a try from its start to its report, whatever the puzzle. `startTry` clears `result` and
 * starts the game; the game's own end and the player's giving up both go through `gameEnd`, which
 * stores the result, stops the game and calls `report`. `result` is the state the rest depends on:
 * UNKNOWN means that the try is still open. `renderTry` joins the mode's scene with the game's
 * board and the player's panel.
 */
import type { ComponentChildren } from 'preact';
import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { GameResult } from '#play/model/result.ts';
import { BarButtons, type GameAction, GameHeader, GameLayout } from '#play/screen/layout.tsx';
import { PlayerPanel } from '#play/screen/player-panel.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { PuzzleGame } from './game.ts';
import { isHandingIn } from './hand-in.ts';

/** What a mode puts around the board. */
export interface TryScene {
  title: string;
  /** Under the title. */
  notes: readonly string[];
  /** Above the board. */
  top: ComponentChildren;
  actions: readonly GameAction[];
}

/** One try at a puzzle: it runs, ends once, is reported, and can be left. A mode says how it is reported. */
export abstract class TryScreen<Puzzle, Data = Puzzle> extends Screen<Data> {
  protected abstract readonly game: PuzzleGame<Puzzle>;
  /** Asked before a running try is given up. */
  protected abstract readonly leaveQuestion: string;
  @observable protected result = GameResult.UNKNOWN;

  /** Tells the server, and leads on to the result. */
  protected abstract report(result: GameResult): Promise<void>;

  protected get isEnd(): boolean {
    return this.result !== GameResult.UNKNOWN;
  }

  /**
   * A finished try still counts as work while its result is being handed in.
   */
  override get hasWork(): boolean {
    return !this.isEnd || isHandingIn(this);
  }

  /**
   * Goes past `gameEnd`, so nothing is reported from here.
   */
  override onDisable(): void {
    this.game.stop();
  }

  protected startTry(puzzle: Puzzle): void {
    const { game } = this;
    game.stop();
    this.result = GameResult.UNKNOWN;
    // Comes after the reset, since `gameEnd` ignores an end while `result` is set, and before
    // `start`, since a game may end while it starts.
    this.listen(game.events, 'ended', this.gameEnd);
    game.start(puzzle);
  }

  /** Only the first end counts. */
  protected gameEnd(result: GameResult): void {
    if (this.isEnd || !this.isOpen) return;
    // Stored before `stop` and `report`, so a second end raised by either is turned away above.
    this.result = result;
    this.game.stop();
    void this.report(result);
  }

  /**
   * Giving up is reported as a loss. If the try ends while the question is open, a late yes
   * changes nothing, because `gameEnd` keeps the first result.
   */
  protected leave(): void {
    if (this.isEnd) this.close();
    else this.askToLeave(() => this.gameEnd(GameResult.LOSS));
  }

  protected askToLeave(rightCallBack: () => unknown): void {
    uicenter.askWithin(this.game, { content: this.leaveQuestion, refuseText: '取消', rightCallBack });
  }

  protected renderTry({ title, notes, top, actions }: TryScene) {
    const { game } = this;
    const { nickName: name, avatar, headBox: frame } = DUser;
    const player = { name, avatar, frame, rank: DUser[GAMES[game.kind].rankField] };
    const onPointerDown = ({ target }: PointerEvent) => {
      // Presses on the bar's controls or on a board that takes moves are not presses on the
      // ground.
      if (target instanceof Element && !target.closest('nav, [data-can-move]')) game.onGroundTouch?.();
    };
    return (
      <GameLayout
        kind={game.kind}
        skin={game.skinStyle}
        onPointerDown={onPointerDown}
        header={<GameHeader title={title} notes={notes} />}
        top={top}
        bottom={<PlayerPanel side="bottom" player={player} isTurn={game.canMove} tag={game.tag?.()} />}
        boardAspect={game.boardAspect}
        board={game.board()}
        canMove={game.canMove}
        bar={
          <>
            {game.pad?.()}
            <BarButtons actions={actions} />
          </>
        }
      >
        {game.overlay?.()}
      </GameLayout>
    );
  }
}
