import type { PrettyMove } from '#rules/chess/constants.ts';
import { type ChessPGNNode, chessReplayNode } from '#rules/chess/replay.ts';

/** The flat list of a game's moves. Node k − 1 leads from step k − 1 to step k. */
export class ChessPgnTree {
  curStep: number;
  maxStep: number;
  readonly pgnNodeArray: ChessPGNNode[];
  currentNode: ChessPGNNode | undefined;

  constructor(moves: readonly PrettyMove[]) {
    this.pgnNodeArray = moves.map(chessReplayNode);
    this.curStep = moves.length - 1;
    this.maxStep = moves.length;
    this.currentNode = this.pgnNodeArray.at(-1);
  }

  addLastMoveByPgn(node: ChessPGNNode | undefined): void {
    if (!node) return;
    this.pgnNodeArray.push(node);
    this.maxStep++;
  }

  /** Makes the move that leaves this step current. */
  nextMove(step: number): void {
    this.currentNode = this.pgnNodeArray[step] ?? this.currentNode;
  }

  /** Makes the move that led to this step current. */
  undoMoveOne(step: number): void {
    this.nextMove(step - 1);
  }

  setCurrentMove(step: number): void {
    this.curStep = step;
    this.nextMove(step);
  }

  getNodeList(): readonly ChessPGNNode[] {
    return this.pgnNodeArray;
  }
}
