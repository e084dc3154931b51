import { CChessPIECE, type RowFirstPoint } from '#rules/cchess/model.ts';
import { playableMoves, pointsToStringWithBar, START_BOARD, stringWithBarToPointPair } from '#rules/cchess/notation.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { writeMoves } from '#rules/pgn/writer.ts';

export interface MoveNode {
  /** "C3-C4"; empty for the head of a tree. */
  move: string;
  from: RowFirstPoint;
  to: RowFirstPoint;
  isEat: boolean;
  eatPiece: CChessPIECE;
  /** The points and the capture were filled in while a record was played out on a board. */
  hasInfo: boolean;
}

type MoveInfo = Pick<MoveNode, 'from' | 'to' | 'isEat' | 'eatPiece'>;

/** What the record needs of the board it drives. */
export interface PgnBoard {
  defaultFen: string;
  /** Asked before the move is played. */
  getMoveNode(from: RowFirstPoint, to: RowFirstPoint): MoveInfo;
  /** Plays a move with its animation. */
  onMove(from: RowFirstPoint, to: RowFirstPoint): void;
  /** Places a move at once. */
  onPGNMove(from: RowFirstPoint, to: RowFirstPoint): void;
  onUndoMove(node: MoveNode): void;
  resetBoard(): void;
  refreshBoard(): void;
}

const NOWHERE = { x: -1, y: -1 };

export class PGNNode {
  readonly node: MoveNode;
  /** The first is the main line; appending replaces them all. */
  childrens: PGNNode[] = [];
  /** The number of ancestors: move k has index k. */
  readonly index: number;

  constructor(
    move = '',
    readonly parent?: PGNNode,
  ) {
    const { first = NOWHERE, second = NOWHERE } = stringWithBarToPointPair(move) ?? {};
    this.node = { move, from: first, to: second, isEat: false, eatPiece: CChessPIECE.None, hasInfo: false };
    this.index = parent ? parent.index + 1 : 0;
  }
}

export class PGNTree {
  readonly head = new PGNNode();
  /** The node appended last, even if it has been taken back since. */
  last = this.head;

  append(parent: PGNNode, move: string): PGNNode {
    this.last = new PGNNode(move, parent);
    parent.childrens = [this.last];
    return this.last;
  }

  mainLine(): PGNNode[] {
    const line: PGNNode[] = [];
    for (let node = this.head.childrens[0]; node; node = node.childrens[0]) line.push(node);
    return line;
  }
}

/** A record that drives a board move by move. The app's own boards follow a line of moves instead. */
export class FPGN {
  private boundBoard: PgnBoard | undefined;
  private tree: PGNTree | undefined;
  private current: PGNNode | undefined;

  set board(board: PgnBoard | null | undefined) {
    if (board) this.boundBoard = board;
  }

  /** Binds the board, sets it up and plays the record out. A rejected text changes nothing but the binding. */
  setPgnString(board: PgnBoard | null | undefined, text: string): void {
    this.board = board;
    const { fen = START_BOARD, moves } = readPgnRecord(text);
    if (this.boundBoard) {
      if (text) this.boundBoard.defaultFen = fen;
      this.boundBoard.resetBoard();
      this.boundBoard.refreshBoard();
    }
    const tree = treeOf(moves);
    this.playOut(tree);
    this.current = tree.last;
  }

  /** Plays the record out on the board as it stands. */
  setPgnStr(text: string): void {
    this.playOut(this.parsePGN(text));
  }

  /** Keeps the record without touching the board. */
  setPgnFromStr(text: string): void {
    this.tree = this.parsePGN(text);
  }

  parsePGN(text: string): PGNTree {
    return treeOf(readPgnRecord(text).moves);
  }

  addMove(from: RowFirstPoint, to: RowFirstPoint): void {
    if (!this.tree || !this.current) return;
    this.current = this.tree.append(this.current, pointsToStringWithBar(from, to));
    this.play(this.current.node, true);
  }

  /** Takes back a move of each side. */
  undoMove(): boolean {
    if (this.nowStep() < 2) return false;
    this.undoMoveOne();
    this.undoMoveOne();
    return true;
  }

  /** The move stays in the record until `addMove` replaces it. */
  undoMoveOne(): void {
    if (!this.current?.parent) return;
    this.boundBoard?.onUndoMove(this.current.node);
    this.current = this.current.parent;
  }

  nextMove(): void {
    const next = this.current?.childrens[0];
    if (!next) return;
    if (next.node.hasInfo) this.boundBoard?.onMove(next.node.from, next.node.to);
    else next.node.hasInfo = this.play(next.node, true);
    this.current = next;
  }

  /** Moves the pointer only. An index outside the record leaves no current move. */
  setCurrentMove(index: number): void {
    while (this.current && this.current.index > index) this.current = this.current.parent;
    while (this.current && this.current.index < index) this.current = this.current.childrens[0];
  }

  nowStep(): number {
    return this.current?.index ?? 0;
  }

  getPGN(): string {
    return writeMoves(this.getPgnMoveList().map((node) => node.move));
  }

  getPgnMoveList(tree = this.tree): MoveNode[] {
    return tree?.mainLine().map(({ node }) => node) ?? [];
  }

  getLastNode(): PGNNode {
    return this.tree?.last ?? new PGNNode();
  }

  private playOut(tree: PGNTree): void {
    this.tree = tree;
    for (const { node } of tree.mainLine()) node.hasInfo = this.play(node, false);
  }

  /** False without a board. */
  private play(node: MoveNode, animated: boolean): boolean {
    const board = this.boundBoard;
    if (!board) return false;
    const { from, to, isEat, eatPiece } = board.getMoveNode(node.from, node.to);
    Object.assign(node, { from, to, isEat, eatPiece });
    if (animated) board.onMove(from, to);
    else board.onPGNMove(from, to);
    return true;
  }
}

function treeOf(moves: readonly string[]): PGNTree {
  const tree = new PGNTree();
  for (const move of playableMoves(moves)) tree.append(tree.last, move);
  return tree;
}
