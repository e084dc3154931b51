import { DST, HOME_HALF } from './geometry.ts';
import { MoveList } from './moves.ts';
import type { F_CCPos } from './position.ts';

const SORT_GAPS = [1093, 364, 121, 40, 13, 4, 1];
const HASH_MOVE_VALUE = 2147483647;
/** Captures worth less are not searched; on the mover's own half the bar is higher. */
const CAPTURE_CUT = 10;
const HOME_CAPTURE_CUT = 20;

enum Phase {
  Hash,
  Killer1,
  Killer2,
  Generate,
  Rest,
}

/** A Shell sort, highest value first. The order in which it leaves ties is part of the playing style. */
function sortMoves({ mvs, vls, length }: MoveList): void {
  for (const gap of SORT_GAPS) {
    for (let i = gap; i < length; i++) {
      const mv = mvs[i] ?? 0;
      const vl = vls[i] ?? 0;
      let j = i;
      for (; j >= gap && vl > (vls[j - gap] ?? 0); j -= gap) {
        mvs[j] = mvs[j - gap] ?? 0;
        vls[j] = vls[j - gap] ?? 0;
      }
      mvs[j] = mv;
      vls[j] = vl;
    }
  }
}

/** Hands out a node's moves, likeliest first, generating them only when it must. One serves each distance. */
export class FCCMoveOrder {
  /** In check with exactly one legal move. */
  singleReply = false;
  private readonly list: MoveList;
  private phase = Phase.Rest;
  private index = 0;
  private mvHash = 0;
  private mvKiller1 = 0;
  private mvKiller2 = 0;

  constructor(
    private readonly pos: F_CCPos,
    private readonly historyTable: Int32Array,
  ) {
    this.list = new MoveList(pos.squares);
  }

  start(mvHash: number, mvKiller1: number, mvKiller2: number): void {
    const { pos, list } = this;
    if (!pos.inCheck()) {
      this.reset(Phase.Hash, mvHash, mvKiller1, mvKiller2);
      return;
    }
    this.reset(Phase.Rest, 0, 0, 0);
    list.generate(pos.sdPlayer);
    let kept = 0;
    for (let i = 0; i < list.length; i++) {
      const mv = list.mvs[i] ?? 0;
      if (pos.keepsKingSafe(mv)) list.mvs[kept++] = mv;
    }
    list.length = kept;
    this.singleReply = kept === 1;
    this.sortByHistory(mvHash);
  }

  /** Every move when in check, else the captures that can pay. */
  startQuiescent(): void {
    const { pos, list } = this;
    if (pos.inCheck()) {
      this.reset(Phase.Generate, 0, 0, 0);
      return;
    }
    this.reset(Phase.Rest, 0, 0, 0);
    list.generate(pos.sdPlayer, true);
    sortMoves(list);
    for (let i = 0; i < list.length; i++) {
      const cut = HOME_HALF(DST(list.mvs[i] ?? 0), pos.sdPlayer) ? HOME_CAPTURE_CUT : CAPTURE_CUT;
      if ((list.vls[i] ?? 0) < cut) list.length = i;
    }
  }

  /** The next move, which may leave the mover in check, or 0. */
  next(): number {
    const { pos, list, mvHash, mvKiller1, mvKiller2 } = this;
    while (this.phase < Phase.Generate) {
      const phase = this.phase++;
      const killer = phase === Phase.Killer1 ? mvKiller1 : mvKiller2;
      const mv = phase === Phase.Hash ? mvHash : killer;
      if (mv !== 0 && (phase === Phase.Hash || mv !== mvHash) && pos.legalMove(mv)) return mv;
    }
    if (this.phase === Phase.Generate) {
      this.phase = Phase.Rest;
      list.generate(pos.sdPlayer);
      this.sortByHistory(0);
    }
    while (this.index < list.length) {
      const mv = list.mvs[this.index++] ?? 0;
      if (mv !== mvHash && mv !== mvKiller1 && mv !== mvKiller2) return mv;
    }
    return 0;
  }

  private reset(phase: Phase, mvHash: number, mvKiller1: number, mvKiller2: number): void {
    this.phase = phase;
    this.index = 0;
    this.singleReply = false;
    this.mvHash = mvHash;
    this.mvKiller1 = mvKiller1;
    this.mvKiller2 = mvKiller2;
  }

  private sortByHistory(first: number): void {
    const { list } = this;
    for (let i = 0; i < list.length; i++) {
      const mv = list.mvs[i] ?? 0;
      list.vls[i] = mv === first ? HASH_MOVE_VALUE : (this.historyTable[this.pos.historyIndex(mv)] ?? 0);
    }
    sortMoves(list);
  }
}
