import type { ChatSwitch } from '#core/storage/switches.ts';
import type { ServerColor } from '#protocol/game.ts';
import type { BgmType } from '#ui/layers.ts';
import type { GameLine } from '../model/line.ts';
import type { GameAdapter } from '../online/adapter.ts';
import type { CGameOnline } from '../online/controller.ts';
import type { SeatStatus } from './panel-players.ts';

/** The table of what differs between the games' screens. */
export interface GameFace<Online extends CGameOnline> {
  readonly adapter: GameAdapter;
  /** The class of this game's online controller. */
  readonly controller: abstract new () => Online;
  readonly music: BgmType;
  readonly chatSwitch: ChatSwitch;
  /** The board's width over its height. */
  readonly boardAspect: number;
  /** Moves can be taken back against the computer. */
  readonly canUndo: boolean;
  /** Each head wears the colour that its player has. */
  readonly showsColors: boolean;
  /** The title under which a game is shared, if not the usual one. */
  readonly shareTitle?: string;
  /** The mark on a player who is away. */
  readonly seatStatus: SeatStatus;
  /** The side to move is marked against the computer, and in a game from an electronic board. */
  readonly marksTurn: { readonly computer: boolean; readonly eleBoard: boolean };
  /** A friend room shows who is in it before its game starts. */
  readonly showsWaitingPlayers: boolean;
  /** A competition game has no chat button, except at these times. */
  readonly competitionChat: { readonly secondGame: boolean; readonly review: boolean };
  /** A review offers the appeal to the player of a competition game, or to any player while the record allows it. */
  readonly appeal: 'afterCompetition' | 'whileOpen';
}

/** What the board is to show, and where its moves go. */
export interface BoardView {
  /** In a review, the moves up to the cursor. */
  line: GameLine;
  /** The colour of the player at the bottom. */
  bottom: ServerColor;
  canMove: boolean;
  /** The game has just ended here: a board of moving pieces takes its marks off. */
  isEnd?: boolean;
  /** Nothing moves until `line` holds the move. False when the move was not taken, or could not be sent. */
  play(cmd: string): boolean;
}
