/*
 * Connects the chess rules to the server's plug-in interface. The stored state is just the list of
 * SAN moves, which is replayed from the start given in the terms into a game object. That object
 * then decides whose turn it is, what is legal and when the game ends, while the record is written
 * from the list, so an accepted move must reach both.
 */
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { materialLead } from '#rules/chess/evaluation.ts';
import type { FCGame } from '#rules/chess/game.ts';
import { type Verdict as ChessVerdict, judge } from '#rules/chess/judge.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { playThrough } from '#rules/chess/record.ts';
import { makeBestMove } from '#rules/chess/search.ts';
import { withMoves, withStart } from '#rules/pgn/writer.ts';
import { refuse } from '../../reply.ts';
import type { Seat } from '../game.ts';
import { stepTimeRules } from '../join-rules.ts';
import type { GamePlugin, Played, Rules } from '../plugin.ts';
import { SAMPLES } from './samples.ts';
import { lastPosition } from './start.ts';

/** A search this shallow can run on the main loop. */
const HOUSE_DEPTH = 2;
/** A house player takes a draw unless he leads by more than a pawn. */
const PLAYABLE_LEAD = 100;

const TAGS = '[Game "Chess"]';
/**
 * A draw maps to undefined, which a verdict takes as no winner.
 */
const WINNERS = {
  [ICColor.WHITE]: ServerColor.White,
  [ICColor.BLACK]: ServerColor.Black,
  [ICColor.COLOR_NONE]: undefined,
};
const REASONS: Record<ChessVerdict['reason'], string> = {
  mate: '将杀',
  stalemate: '逼和',
  repetition: '三次重复局面',
  material: '双方子力不足',
  moveLimit: '五十回合规则',
};

interface State {
  /** SAN. */
  moves: string[];
}

class ChessRules implements Rules {
  private readonly game: FCGame;

  constructor(
    private readonly state: State,
    private readonly start: string | undefined,
  ) {
    this.game = playThrough(state.moves, start);
  }

  turn(): ServerColor {
    return this.game.position.side === ICColor.BLACK ? ServerColor.Black : ServerColor.White;
  }

  move(cmd: string): Played {
    // An illegal move is refused before the list is touched; otherwise a later replay would
    // stumble over it.
    if (!this.game.move(cmd)) refuse('非法走棋');
    this.state.moves.push(cmd);
    const verdict = judge(this.game);
    return { verdict: verdict && { winner: WINNERS[verdict.winner], cause: 'rules', reason: REASONS[verdict.reason] } };
  }

  record() {
    return { b: withMoves(withStart(TAGS, this.start), this.state.moves) };
  }

  /**
   * Taking back counts as obvious. After `Bxf7+` the pattern finds `xf7`, and a legal reply such
   * as `Rxf7` contains it. After a move that captured nothing the answer is false.
   */
  hasObviousMove(): boolean {
    const [capture] = /x[a-h][1-8]/.exec(this.state.moves.at(-1) ?? '') ?? [];
    return capture !== undefined && this.game.moves().some((san) => san.includes(capture));
  }

  /** Knowing who leads, the search avoids a draw when ahead and seeks one when behind. */
  think(): string {
    // The lead is counted from Black's side, whichever side is thinking.
    const lead = materialLead(this.game.position, ICColor.BLACK);
    return makeBestMove(this.game, HOUSE_DEPTH, lead, Math.random).move?.san ?? '';
  }

  acceptsDraw({ color }: Seat): boolean {
    const side = color === ServerColor.White ? ICColor.WHITE : ICColor.BLACK;
    // A lead of exactly 100 still accepts; 101 does not.
    return materialLead(this.game.position, side) <= PLAYABLE_LEAD;
  }
}

export default {
  kind: GameKind.chess,
  sideNames: { [ServerColor.Black]: '黑', [ServerColor.White]: '白' },
  firstColor: ServerColor.White,
  joinRules: stepTimeRules(GameKind.chess),
  samples: SAMPLES,
  startOf: lastPosition,
  initialState: (): State => ({ moves: [] }),
  rules: ({ game }) => new ChessRules(game.state, game.terms.start),
} satisfies GamePlugin<State>;
