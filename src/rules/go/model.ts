export {
  type BoardPoints as GoBoardPoints,
  StoneAction as GoAction,
  StoneColor as GoColor,
  type StoneMove as GoMove,
  StoneMoveType as GoMoveType,
  type StonePoint as GoPoint,
  StoneResult as GoResult,
} from '../stones/model.ts';
