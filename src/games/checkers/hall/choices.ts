/*
 * Offers the ways into a checkers game: against the computer, with a friend or by fast matching.
 * The classes hand the game kind, tables and callbacks to shared hall screens. The friend screen
 * leads either to the choice of times, once the join rules have been fetched, or to the keypad for
 * a room code.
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
import { CheckersAILevel } from '#rules/checkers/model.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { checkersLocalRules, newGame } from '../game/local.ts';
import { CheckersUtils } from '../game/utils.ts';

const kind = GameKind.checkers;

/**
 * Wraps the reply as `resp`, because the choice of times takes a setup object that can also hold a
 * friend's id.
 */
const showTimes = fetches(LHttpAPI.reqJoinRule, (resp) =>
  uicenter.show('CheckersCreateRoom', UILayer.sceneTop, { data: { resp } }),
);

/**
 * Hands over `getCacheGame` itself and not its result, so the saved game can be looked up when
 * needed instead of when the screen is built.
 */
export class UICheckersAiFight extends LevelChoice {
  protected readonly table: LevelTable = {
    game: new ComputerGame(kind, 'CheckersGame', CheckersUtils.getCacheGame),
    levels: {
      junior: CheckersAILevel.Level_Simple,
      middle: CheckersAILevel.Level_Middle,
      high: CheckersAILevel.Level_Super,
    },
    levelNames: checkersLocalRules.levelNames,
    // The strength ends the event name: `junior` gives `checkers_machine_junior`. Renaming a key
    // above therefore calls for care.
    event: (strength) => `checkers_machine_${strength}`,
    newGame,
    closesForNewGame: false,
  };
}

export class UICheckersCreateFight extends FriendChoice {
  protected readonly kind = kind;
  /**
   * An arrow function, so that `this` is still this screen when the base class calls it.
   */
  protected readonly createRoom = () => showTimes(this);
  protected readonly joinRoom = opens('CheckersJoinRoom');
}

export class UICheckersCreateRoom extends TimeChoice {
  protected readonly kind = kind;
}

export class UICheckersJoinRoom extends RoomKeypad {
  protected readonly kind = kind;
}

export class UICheckersGameSuccess extends RoomCreated {
  /**
   * Has to match the registered screen name; `as const` keeps it a literal type.
   */
  protected override readonly setupScreens = ['CheckersCreateRoom'] as const;

  override bgmType(): BgmType {
    return BgmType.checkers;
  }
}

export class UICheckersFastFight extends MatchChoice {
  protected readonly kind = kind;
  protected readonly table = piecesMatchTable('checkers', 'gt', 'first');
}
