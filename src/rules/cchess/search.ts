/*
 * Picks a move from the opening book or, failing that, by searching one level deeper at a time.
 * The root search tries each move, the full search handles the tree below it, and the quiescent
 * search takes over once the depth is used up. Scores are from the view of the side to move, so a
 * caller negates the result and swaps the window's ends. All levels work on one shared position,
 * so every move made must be undone before returning. They also share the hash table, killer moves
 * and history counts, which are cleared when a search begins.
 */
import type { ThinkEnv } from '../opponent.ts';
import { FCCBook } from './book.ts';
import { Bound, HashTable, NO_SCORE } from './hash-table.ts';
import { FCCMoveOrder } from './move-order.ts';
import type { F_CCPos } from './position.ts';
import { MATE_VALUE, WIN_VALUE } from './values.ts';

export const DISTANCE_LIMIT = 64;
const NULL_REDUCTION = 2;
const ROOT_RANDOMNESS = 8;

/** Iterative-deepening principal-variation search. Leaves the position as it found it, but for `distance`. */
export class FCCSearch {
  mvResult = 0;
  allNodes = 0;
  allMillis = 0;
  private readonly hashTable: HashTable;
  /** Two moves for each distance. */
  private readonly killerTable = new Int32Array(2 * DISTANCE_LIMIT);
  /**
   * Indexed by `historyIndex`: the highest piece code, 22, gives at most 14 * 256 + 255 = 3839.
   */
  private readonly historyTable = new Int32Array(4096);
  private readonly orders: FCCMoveOrder[] = [];

  constructor(
    readonly pos: F_CCPos,
    hashExponent: number,
    private readonly env: ThinkEnv,
  ) {
    this.hashTable = new HashTable(pos, hashExponent);
  }

  /** The chosen move, or 0 without a legal one. An iteration once begun is finished, whatever the time. */
  searchMain(depthLimit: number, millis: number): number {
    this.mvResult = this.bookMove();
    if (this.mvResult !== 0) return this.mvResult;
    this.hashTable.clear();
    this.killerTable.fill(0);
    this.historyTable.fill(0);
    this.allNodes = 0;
    // Mate lengths, the sign of a draw and the killer slots all count from the root. The move
    // lists are kept, so repetitions still reach back into the game.
    this.pos.distance = 0;
    const start = this.env.now();
    for (let depth = 1; depth <= depthLimit; depth++) {
      const score = this.searchRoot(depth);
      this.allMillis = this.env.now() - start;
      // With this beta, `searchUnique` asks whether every other move loses, in which case deeper
      // thinking has little left to decide. It costs another search, so it comes last.
      if (this.allMillis > millis || Math.abs(score) > WIN_VALUE || this.searchUnique(1 - WIN_VALUE, depth)) break;
    }
    return this.mvResult;
  }

  /** Thousands of nodes a second in the last search. */
  getKNPS(): number {
    return this.allNodes / this.allMillis;
  }

  private bookMove(): number {
    const { pos } = this;
    const mv = FCCBook.bookMove(pos, this.env.random);
    if (mv === 0 || !pos.makeMove(mv)) return 0;
    const repeats = pos.repStatus(3) !== 0;
    pos.undoMakeMove();
    return repeats ? 0 : mv;
  }

  private searchRoot(depth: number): number {
    const { pos } = this;
    let best = -MATE_VALUE;
    const order = this.startOrder(this.mvResult);
    for (let mv = order.next(); mv !== 0; mv = order.next()) {
      if (!pos.makeMove(mv)) continue;
      const newDepth = pos.inCheck() ? depth : depth - 1;
      // The first legal move gets the open window. Later ones must first pass a cheap yes-or-no
      // test: with a best of 30, the window from -31 to -30 only asks whether the move is worth
      // more than 30.
      const promising = best === -MATE_VALUE || -this.searchFull(-best - 1, -best, newDepth, false) > best;
      const score = promising ? -this.searchFull(-MATE_VALUE, -best, newDepth, true) : best;
      pos.undoMakeMove();
      if (score <= best) continue;
      // The shift lies between -7 and 7, and the shifted score is the bar for later moves: 100
      // lowered to 95 lets a 97 take over. Winning and losing scores stay exact.
      best = Math.abs(score) < WIN_VALUE ? this.blur(score) : score;
      this.mvResult = mv;
    }
    if (this.mvResult !== 0) this.setBestMove(this.mvResult, depth);
    return best;
  }

  /** Varies the play among moves of nearly equal worth. */
  private blur(score: number): number {
    const draw = () => Math.floor(this.env.random() * ROOT_RANDOMNESS);
    const blurred = score + draw() - draw();
    return blurred === this.pos.drawValue() ? blurred - 1 : blurred;
  }

  /** Whether every move but the chosen one stays below beta. */
  private searchUnique(beta: number, depth: number): boolean {
    const { pos } = this;
    const order = this.startOrder(this.mvResult);
    // Skips the chosen move, which `startOrder` was given to put first.
    order.next();
    for (let mv = order.next(); mv !== 0; mv = order.next()) {
      if (!pos.makeMove(mv)) continue;
      const score = -this.searchFull(-beta, 1 - beta, pos.inCheck() ? depth : depth - 1, false);
      pos.undoMakeMove();
      if (score >= beta) return false;
    }
    return true;
  }

  private searchFull(floor: number, beta: number, depth: number, noNull: boolean): number {
    if (depth <= 0) return this.searchQuiesc(floor, beta);
    const { pos, hashTable } = this;
    let settled = this.enterNode(beta);
    if (settled === NO_SCORE) settled = hashTable.probeHash(floor, beta, depth);
    if (settled !== NO_SCORE) return settled;
    // Checks can keep the depth from falling, so this is what bounds the recursion. The killer
    // table also ends here: its 128 entries serve distances 0 to 63.
    if (pos.distance === DISTANCE_LIMIT) return pos.evaluate();
    const mvHash = hashTable.hashMove();

    // If passing the turn still reaches beta, a real move should too. That fails in check, and
    // with few pieces left, where having to move can hurt; `noNull` prevents two passes in a row.
    if (!noNull && !pos.inCheck() && pos.nullOkay()) {
      pos.nullMove();
      const score = -this.searchFull(-beta, 1 - beta, depth - NULL_REDUCTION - 1, true);
      pos.undoNullMove();
      // With less material the pass alone is not trusted, and a shallower search with real moves
      // must confirm it. It uses this distance's move order, so it has to finish before
      // `startOrder` below.
      if (score >= beta && (pos.nullSafe() || this.searchFull(floor, beta, depth - NULL_REDUCTION, true) >= beta))
        return score;
    }

    let alpha = floor;
    let flag = Bound.AtMost;
    let best = -MATE_VALUE;
    let mvBest = 0;
    const order = this.startOrder(mvHash);
    for (let mv = order.next(); mv !== 0; mv = order.next()) {
      if (!pos.makeMove(mv)) continue;
      const newDepth = pos.inCheck() || order.singleReply ? depth : depth - 1;
      const first = best === -MATE_VALUE;
      let score = -this.searchFull(first ? -beta : -alpha - 1, -alpha, newDepth, false);
      // Only a score inside the window needs its exact value. With alpha 10 and beta 50, a 20 is
      // searched again, while a 60 cuts off at once.
      if (!first && score > alpha && score < beta) score = -this.searchFull(-beta, -alpha, newDepth, false);
      pos.undoMakeMove();
      best = Math.max(best, score);
      if (score <= alpha) continue;
      mvBest = mv;
      if (score >= beta) {
        flag = Bound.AtLeast;
        break;
      }
      flag = Bound.Exact;
      alpha = score;
    }
    if (best === -MATE_VALUE) return pos.mateValue();
    hashTable.recordHash(flag, best, depth, mvBest);
    if (mvBest !== 0) this.setBestMove(mvBest, depth);
    return best;
  }

  private searchQuiesc(alpha: number, beta: number): number {
    const { pos } = this;
    const settled = this.enterNode(beta);
    if (settled !== NO_SCORE) return settled;
    if (pos.distance === DISTANCE_LIMIT) return pos.evaluate();
    // Out of check the side may decline every capture, so the evaluation is a floor. In check it
    // has to answer, and without a legal move the score stays at the mate mark.
    let best = pos.inCheck() ? -MATE_VALUE : pos.evaluate();
    if (best >= beta) return best;
    const order = this.order();
    order.startQuiescent();
    for (let mv = order.next(); mv !== 0; mv = order.next()) {
      if (!pos.makeMove(mv)) continue;
      const score = -this.searchQuiesc(-beta, -Math.max(alpha, best));
      pos.undoMakeMove();
      if (score >= beta) return score;
      best = Math.max(best, score);
    }
    return best === -MATE_VALUE ? pos.mateValue() : best;
  }

  /** Counts the node and settles it if a nearer mate is known or it repeats a position. */
  private enterNode(beta: number): number {
    const { pos } = this;
    this.allNodes++;
    if (pos.mateValue() >= beta) return pos.mateValue();
    // Inside the search one earlier occurrence settles the node, whereas a book move is turned
    // down only at the third.
    const status = pos.repStatus(1);
    return status === 0 ? NO_SCORE : pos.repValue(status);
  }

  /**
   * Call it after the move is undone: the history index reads the piece on the source square, and
   * the killer slot depends on the distance.
   */
  private setBestMove(mv: number, depth: number): void {
    const { pos, historyTable, killerTable } = this;
    const index = pos.historyIndex(mv);
    historyTable[index] = (historyTable[index] ?? 0) + depth * depth;
    const slot = 2 * pos.distance;
    if (killerTable[slot] === mv) return;
    killerTable[slot + 1] = killerTable[slot] ?? 0;
    killerTable[slot] = mv;
  }

  private startOrder(mvHash: number): FCCMoveOrder {
    const order = this.order();
    const slot = 2 * this.pos.distance;
    order.start(mvHash, this.killerTable[slot] ?? 0, this.killerTable[slot + 1] ?? 0);
    return order;
  }

  /**
   * Each distance has its own order, because a node is still walking through its moves while
   * deeper nodes start theirs.
   */
  private order(): FCCMoveOrder {
    const order = this.orders[this.pos.distance] ?? new FCCMoveOrder(this.pos, this.historyTable);
    this.orders[this.pos.distance] = order;
    return order;
  }
}
