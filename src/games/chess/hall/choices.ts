/*
 * Fills in the common dialogs that lead into a chess game: the computer's level, a friend's room,
 * its time settings, the room keypad and a quick match. Most of them need little more than the
 * chess kind. A level leads to a new local game, while creating a friend's room first fetches the
 * rules and then opens the time choice with them.
 */
import { ComputerGame } from '#halls/frame/computer-game.ts';
import { fetches } from '#halls/frame/entry.ts';
import { FriendChoice } from '#halls/rooms/friend-choice.tsx';
import { RoomKeypad } from '#halls/rooms/keypad.tsx';
import { LevelChoice, type LevelTable } from '#halls/rooms/level-choice.tsx';
import { MatchChoice, piecesMatchTable } from '#halls/rooms/match-choice.tsx';
import { RoomCreated } from '#halls/rooms/room-created.tsx';
import { TimeChoice } from '#halls/rooms/time-choice.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ChessLevel } from '#rules/chess/model.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { chessLocalRules, newGameRule } from '../game/local.ts';
import { ChessUtils } from '../game/utils.ts';

const kind = GameKind.chess;

/**
 * Shared with the hall, so that resuming there and starting from the level dialog go through one
 * object. The last argument reads the saved game when called.
 */
export const computerGame = new ComputerGame(kind, 'ChessGame', ChessUtils.getCacheGame);

/**
 * The room dialog opens only with the response in hand, which it receives as its data.
 */
const showTimes = fetches(LHttpAPI.reqJoinRule, (resp) =>
  uicenter.show('ChessCreateRoom', UILayer.sceneTop, { data: { resp } }),
);

export class UIChessAiFight extends LevelChoice {
  protected readonly table: LevelTable = {
    game: computerGame,
    levels: { junior: ChessLevel.Level_Simple, middle: ChessLevel.Level_Middle, high: ChessLevel.Level_Super },
    levelNames: chessLocalRules.levelNames,
    // The key in levels ends the event's name: "junior" gives "chess_machine_junior".
    event: (strength) => `chess_machine_${strength}`,
    newGame: newGameRule,
    closesForNewGame: false,
  };
}

export class UIChessCreateFight extends FriendChoice {
  protected readonly kind = kind;
  /**
   * Passes the dialog itself to the fetching action; joining needs no request and opens its screen
   * directly.
   */
  protected readonly createRoom = () => showTimes(this);
  protected readonly joinRoom = opens('ChessJoinRoom');
}

export class UIChessCreateRoom extends TimeChoice {
  protected readonly kind = kind;
}

export class UIChessJoinRoom extends RoomKeypad {
  protected readonly kind = kind;
}

export class UIChessGameSuccess extends RoomCreated {
  protected override readonly setupScreens = ['ChessCreateRoom'] as const;

  override bgmType(): BgmType {
    return BgmType.chess;
  }
}

export class UIChessFastFight extends MatchChoice {
  protected readonly kind = kind;
  protected readonly table = piecesMatchTable('chess', 'gt', 'first');
}
