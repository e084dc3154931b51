export {
  StoneAction as GobangAction,
  StoneColor as GobangColor,
  type StoneMove as GobangMove,
  StoneMoveType as GobangMoveType,
  type StonePoint as GobangPoint,
  StoneResult as GobangResult,
} from '../stones/model.ts';

export const GOBANG_SIZE = 15;

/** The kinds of symmetry among the candidate points of the competition opening. */
export enum eSymType {
  centrosymmetry = 1,
  hsymmetry = 2,
  vsymmetry = 3,
  dsymmetry = 4,
}
