/*
 * Runs a game of checkers on the server by putting the rules' play control behind the plug-in
 * interface. What is stored is plain data: a starting position if it is not the usual one, the
 * move commands, and the state of a drawing of lots. The play control is rebuilt from that data by
 * replaying it, once when the rules are made and again when a drawn opening arrives. Each accepted
 * move goes into both the control and the stored list, which must stay in step.
 */
import { DrawLotsState } from '#protocol/draw-lots.ts';
import { drawsOpening, isSmallBoard, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CheckersAILevel, CK_COLOR, ck_color_of_piece } from '#rules/checkers/model.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { aiPlay, materialLead } from '#rules/checkers/search.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { pick } from '../chance.ts';
import type { Seat, Verdict } from '../game.ts';
import { stepTimeRules } from '../join-rules.ts';
import type { GamePlugin, HouseAction, Played, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { Drawing, type DrawingState, newDrawing } from './drawing.ts';
import { SAMPLES } from './samples.ts';

/** The search always gives the same answer, so a house player opens at random. */
const RANDOM_PLIES = 2;

interface State {
  /** Only when the game does not begin from the usual position. */
  fen?: string;
  moves: string[];
  /**
   * Set only when the terms call for a drawn opening; its presence makes the rules create a
   * `Drawing`.
   */
  drawing?: DrawingState;
}

class CheckersRules implements Rules {
  private readonly state: State;
  private readonly drawing: Drawing | undefined;
  private control: FCheckersPlayControl;

  constructor(private readonly table: Table<State>) {
    const { state } = table.game;
    this.state = state;
    // `replay` reads `this.state`, so the state has to be assigned first.
    this.control = this.replay();
    this.drawing =
      state.drawing &&
      new Drawing(table, state.drawing, ({ book }) => {
        // The drawn opening becomes the starting position. The control still stands at the former
        // one, so it has to be built anew.
        state.fen = book;
        this.control = this.replay();
      });
  }

  /**
   * Nobody is to move while the drawing holds play.
   */
  turn(): ServerColor | undefined {
    if (this.drawing?.holdsPlay) return undefined;
    return this.control.game.playerColor === CK_COLOR.WHITE ? ServerColor.White : ServerColor.Black;
  }

  move(cmd: string, seat: Seat): Played {
    const offered = this.control.getMoves();
    // The first offered move picks the wording: if it captures, the player hears that capturing is
    // compulsory, otherwise just that the move is illegal.
    if (!offered.some((move) => move.cmd === cmd)) refuse(offered[0]?.captured ? '有吃必吃，有多吃多' : '非法走棋');
    this.control.addMove(cmd);
    this.state.moves.push(cmd);
    return { verdict: this.verdict(seat) };
  }

  record() {
    return { b: this.control.getPgnStr() };
  }

  /**
   * Any operation other than the draw itself is answered as a question about its status.
   * Onlookers, games without a drawing and games not in play get `None`, whereas an attempt to
   * draw is refused there.
   */
  handle({ op, reply }: SocketRequest, seat: Seat | undefined): void {
    const { drawing } = this;
    if (op === GameOp.DRAW_LOTS) reply(drawing && seat ? drawing.draw(seat) : refuse('本局无需抽签'));
    else reply(drawing && seat && this.table.isPlaying ? drawing.status(seat) : { status: DrawLotsState.None });
  }

  alarm() {
    return this.drawing?.alarm();
  }

  awaits(seat: Seat): boolean {
    return this.drawing?.awaits(seat) || this.turn() === seat.color;
  }

  hasObviousMove(): boolean {
    return this.control.getMoves().length === 1;
  }

  /**
   * A lot that is due comes before any move, and is returned as an action to run instead of a
   * command.
   */
  think(seat: Seat): HouseAction {
    const { control, drawing, state } = this;
    if (drawing?.awaits(seat)) return () => drawing.draw(seat);
    // From the usual position, plies 0 and 1 are picked at random. With two moves stored, or with
    // a `fen`, the list stays empty and the search decides.
    const moves = !state.fen && state.moves.length < RANDOM_PLIES ? control.getMoves() : [];
    return pick(moves)?.cmd ?? aiPlay(control.game, CheckersAILevel.Level_Simple);
  }

  /**
   * A house player agrees when material is level or he is behind.
   */
  acceptsDraw({ color }: Seat): boolean {
    return materialLead(this.control.game.position, color === ServerColor.White ? CK_COLOR.WHITE : CK_COLOR.BLACK) <= 0;
  }

  /** A move can only win or draw for the side that makes it. */
  private verdict({ color }: Seat): Verdict | undefined {
    const { game } = this.control;
    const result = this.control.checkover();
    if (!result) return undefined;
    if (result === '1/2-1/2') return { cause: 'rules', reason: '规则判和' };
    // The move has been made, so `playerColor` is now the opponent. If he still has a piece, he
    // lost for want of a move; if not, his last piece was taken.
    const isBlocked = game.getPieces().some(({ piece }) => ck_color_of_piece(piece) === game.playerColor);
    return { winner: color, cause: 'rules', reason: isBlocked ? '无棋可走' : '棋子被吃光' };
  }

  private replay(): FCheckersPlayControl {
    const { fen, moves } = this.state;
    return new FCheckersPlayControl({ fen, is64: isSmallBoard(this.table.game.terms.extra ?? {}) }, moves);
  }
}

export default {
  kind: GameKind.checkers,
  sideNames: { [ServerColor.Black]: '黑', [ServerColor.White]: '白' },
  firstColor: ServerColor.White,
  joinRules: stepTimeRules(GameKind.checkers),
  operations: [GameOp.DRAW_LOTS, GameOp.DRAW_LOTS_STATUS],
  samples: SAMPLES,
  // Game 2 of a match is played from the opening that was drawn for game 1.
  initialState: ({ extra = {} }, previous): State => ({
    fen: previous?.state.fen,
    moves: [],
    drawing: drawsOpening(extra) ? newDrawing() : undefined,
  }),
  rules: (table) => new CheckersRules(table),
} satisfies GamePlugin<State>;
