/*
 * Plugs Chinese chess into the game server: it checks and plays moves, judges the position after
 * each one, writes the record and thinks for house players. Only the list of moves is kept as
 * state, and the live position is rebuilt from it and the starting position whenever the rules
 * object is created. From then on each accepted move must go into both, or the two drift apart.
 * Red plays as the server's White.
 */
import { otherColor, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { type Verdict as CChessVerdict, judge, refusalOf } from '#rules/cchess/judge.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { iccs2Move, move2Iccs, START_FEN } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { FCCSearch } from '#rules/cchess/search.ts';
import { withMoves, withStart } from '#rules/pgn/writer.ts';
import { refuse } from '../../reply.ts';
import { HOUSE_ENV } from '../chance.ts';
import type { Game, Seat, Verdict } from '../game.ts';
import { stepTimeRules } from '../join-rules.ts';
import type { GamePlugin, Played, Rules } from '../plugin.ts';
import { SAMPLES } from './samples.ts';
import { lastPosition } from './start.ts';

/** A search this shallow and short can run on the main loop. */
const HOUSE_DEPTH = 4;
/**
 * Bounds the search in time as well as depth, since nothing else on this thread runs while it
 * thinks.
 */
const HOUSE_MILLIS = 8;
const HASH_EXPONENT = 12;
/** A house player takes a draw unless he leads by more than this, about two pawns across the river. */
const PLAYABLE_LEAD = 60;

const TAGS = '[Game "Chinese Chess"]';
/**
 * An empty winner becomes undefined, which stands for a draw.
 */
const WINNERS = { [CCColor.RED]: ServerColor.White, [CCColor.BLACK]: ServerColor.Black, [CCColor.EMPTY]: undefined };
const REASONS: Record<CChessVerdict['reason'], string> = {
  mate: '绝杀',
  perpetualCheck: '长将判负',
  repetition: '双方不变',
  noAttackers: '双方均无进攻子力',
  moveLimit: '超过自然限着',
};

interface State {
  /** ICCS text. */
  moves: string[];
}

class CChessRules implements Rules {
  private readonly position: F_CCPos;
  private readonly state: State;

  constructor(private readonly game: Game<State>) {
    // Must be set before the replay, which reads the moves from it.
    this.state = game.state;
    this.position = this.replay();
  }

  turn(): ServerColor {
    return this.position.sdPlayer ? ServerColor.Black : ServerColor.White;
  }

  /**
   * The refusal comes before anything changes, so an illegal move leaves the position and the list
   * as they were. After makeMove the turn has passed, so the check reported in the echo is the one
   * against the opponent.
   */
  move(cmd: string): Played {
    const { position } = this;
    const move = iccs2Move(cmd);
    const refusal = refusalOf(position, move);
    if (refusal) refuse(refusal);
    position.makeMove(move);
    this.state.moves.push(cmd);
    return { echo: { c: position.inCheck() ? 1 : 0 }, verdict: this.verdict() };
  }

  record() {
    const { terms, seats } = this.game;
    // An electronic board numbers its sides the other way round, and the app turns the board by that number.
    const pp = terms.relayed ? seats.map(({ color }) => ({ c: otherColor(color) })) : undefined;
    return { b: withMoves(withStart(TAGS, terms.start), this.state.moves), pp };
  }

  /**
   * True when the last move took a piece and the taker can be taken back. The last two characters
   * of a move are its target: after "C2-C9" any playable move that ends on "C9" counts.
   */
  hasObviousMove(): boolean {
    const { position } = this;
    const target = this.state.moves.at(-1)?.slice(-2);
    return position.captured() && position.playableMoves().some((move) => move2Iccs(move).slice(-2) === target);
  }

  think(): string {
    // On a copy, because a search leaves its marks on the position.
    return move2Iccs(new FCCSearch(this.replay(), HASH_EXPONENT, HOUSE_ENV).searchMain(HOUSE_DEPTH, HOUSE_MILLIS));
  }

  /**
   * The lead is seen from the side that is asked. With 950 for White and 900 for Black, White
   * leads by 50 and accepts; at 970 he leads by 70 and plays on. The side that is behind always
   * accepts.
   */
  acceptsDraw({ color }: Seat): boolean {
    const { vlWhite, vlBlack } = this.position;
    return (color === ServerColor.White ? vlWhite - vlBlack : vlBlack - vlWhite) <= PLAYABLE_LEAD;
  }

  private verdict(): Verdict | undefined {
    const verdict = judge(this.position);
    if (!verdict) return undefined;
    // The judge reports a side without moves as mate whether or not it stands in check. Without
    // check only the wording changes, and the winner stays the same.
    const isStalemate = verdict.reason === 'mate' && !this.position.inCheck();
    return { winner: WINNERS[verdict.winner], cause: 'rules', reason: isStalemate ? '困毙' : REASONS[verdict.reason] };
  }

  /**
   * Builds a new position on each call, so a caller may alter the result freely. It relies on the
   * stored moves having passed the check in move, as it does not test them again.
   */
  private replay(): F_CCPos {
    const position = new F_CCPos(this.game.terms.start ?? START_FEN);
    for (const move of this.state.moves) position.makeMove(iccs2Move(move));
    return position;
  }
}

export default {
  kind: GameKind.cchess,
  sideNames: { [ServerColor.Black]: '黑', [ServerColor.White]: '红' },
  firstColor: ServerColor.White,
  joinRules: stepTimeRules(GameKind.cchess),
  samples: SAMPLES,
  startOf: lastPosition,
  // Makes a new array for each game, because the rules append to it in place.
  initialState: (): State => ({ moves: [] }),
  rules: (table) => new CChessRules(table.game),
} satisfies GamePlugin<State>;
