import { DVersion } from '#core/config/build.ts';
import type { SoundSource } from '#core/sound/audio.ts';
import type { DGameMove, ServerColor } from '#protocol/game.ts';
import type { GameKind, PlayableKind } from '#protocol/kinds.ts';
import type { uiCreateGroup } from '#ui/layers.ts';
import type { DGame } from '../model/game.ts';
import type { GameLine } from '../model/line.ts';
import type { ConfirmJoinData, IntervalData, OfferData, ResultData, RoomCreatedData, ScreenTaking } from './dialogs.ts';

export type BoardKind = Exclude<PlayableKind, GameKind.sudoku>;

export type MoveEffect = 'check' | 'capture';

/** Turns a game's record text and move texts into lines. */
export interface Notation {
  /** The text may be empty. */
  read(text: string, game: DGame): GameLine;
  /** Nothing when the move cannot be read or played: the controller then fetches the whole game. */
  play(line: GameLine, move: DGameMove): { line: GameLine; effect?: MoveEffect } | undefined;
}

/** The names under which a game has registered the screens that its controller opens and closes. */
export interface GameScreens {
  readonly group: uiCreateGroup;
  /** Opens without data and finds its controller in `DRoom.rule.game`. */
  readonly game: ScreenTaking<undefined>;
  readonly result: ScreenTaking<ResultData>;
  readonly roomCreated: ScreenTaking<RoomCreatedData>;
  readonly confirmJoin: ScreenTaking<ConfirmJoinData>;
  /** A game without it has no draws by agreement. */
  readonly drawOffer?: ScreenTaking<OfferData>;
  /** A game without it has no two-game matches. */
  readonly interval?: ScreenTaking<IntervalData>;
}

/** All that the shared controller needs to know of one board game. */
export interface GameAdapter {
  readonly kind: BoardKind;
  readonly notation: Notation;
  readonly screens: GameScreens;
  readonly moveSound: SoundSource;
  /** How a friend room names its creator, if not as "name(rank)". */
  inviterName?(name: string, rank: string): string;
  /** The lines that describe a friend room to the player who joins it, after the line that names its creator. */
  roomRules(game: DGame): string[];
  /** After a refused rematch the finished game is reviewed where it is, as its player or a watcher, or opened anew. */
  readonly afterRefusedRematch: 'review' | 'reviewAsWatcher' | 'watch';
  /** What is taken of a relayed game: its LIVE records, or also an electronic board's segments and clocks. */
  readonly relays: 'none' | 'records' | 'eleBoards';
  /** A reply that says the client is out of step fetches the game. */
  readonly refetchesOutOfStep: boolean;
  /** A joined room closes when the periodic check says that it is gone. */
  readonly closesGoneRoom: boolean;
  /** A refused quick match closes the game's screens too, and not only the search. */
  readonly leavesRefusedMatch: boolean;
  /** The colour of a player whose record names none. */
  readonly unnamedColor: ServerColor | undefined;
  /** The text that comes with an accepted move is shown. */
  readonly showsMoveMessage: boolean;
  /** Nobody plays on while the referee is awaited. */
  readonly masksRefereeWait: boolean;
  /** An agreed draw earns the newcomer's reward like any other end. */
  readonly rewardsAgreedDraw: boolean;
  /** The number of watchers is followed also in a game that was over when its record came. */
  readonly countsLateWatchers: boolean;
  /** A new friend room does not end the ones that the player made before. */
  readonly keepsCreatedRooms: boolean;
  /** Once two are seated, the creator of a friend room can begin or refuse the game too, and not only the joiner. */
  readonly creatorAnswers: boolean;
  /** In the partner's multi-game edition the partner starts and ends the games, and hears their results. */
  readonly followsPartner: boolean;
  /** Game 2 of a match is taken even while another game is held, and not only in the interval. */
  readonly secondGameDisplaces: boolean;
}

export function isPartnerDriven({ followsPartner }: GameAdapter): boolean {
  return followsPartner && DVersion.checkIsVekuSpecail();
}
