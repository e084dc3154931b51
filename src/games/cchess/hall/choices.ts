/*
 * Builds the screens on which a player picks an opponent: a computer level, a friend's room or a
 * match by minutes. Shared base classes carry the flow, and the subclasses here supply the game
 * kind, a table or the name of the next screen. The friend path splits into creating a room, which
 * goes on to the choice of times, and joining one by the keypad.
 */
import { ComputerGame } from '#halls/frame/computer-game.ts';
import type { Choice } from '#halls/rooms/choice-page.tsx';
import { UIConfirmJoin } from '#halls/rooms/confirm-join.tsx';
import { FriendChoice } from '#halls/rooms/friend-choice.tsx';
import { RoomKeypad } from '#halls/rooms/keypad.tsx';
import { LevelChoice, type LevelTable } from '#halls/rooms/level-choice.tsx';
import { MatchChoice, piecesMatchTable } from '#halls/rooms/match-choice.tsx';
import { RoomCreated } from '#halls/rooms/room-created.tsx';
import { TimeChoice } from '#halls/rooms/time-choice.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { CChessLevel, randomColor } from '#rules/cchess/model.ts';
import { FEN_DEFAULT } from '#rules/cchess/notation.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { cchessLocalRules, getCacheGame } from '../game/local.ts';
import { showEndgames } from './errands.ts';

const kind = GameKind.cchess;
/** The `gt` of the rule that only counts the players of the endgame challenge. */
const ENDGAME_POOL = 100;

/**
 * One instance serves both the level choice and the hall's computer entry, so both look for a
 * saved game through the same getCacheGame.
 */
export const computerGame = new ComputerGame(kind, 'CChessGame', getCacheGame);

export class UIAiFight extends LevelChoice {
  protected readonly table: LevelTable = {
    game: computerGame,
    levels: { junior: CChessLevel.Level_Simple, middle: CChessLevel.Level_Middle, high: CChessLevel.Level_Super },
    levelNames: cchessLocalRules.levelNames,
    // With the strength `middle` this gives `cchess_machine_middle`.
    event: (strength) => `cchess_machine_${strength}`,
    // A new game starts from the default position with a random side, whereas a resumed one keeps
    // its saved rule.
    newGame: (level) => ({ level, fen: FEN_DEFAULT, color: randomColor(Math.random) }),
    closesForNewGame: true,
  };
}

export class UICChessCreateRoom extends FriendChoice<readonly JoinRule[]> {
  /**
   * The right-hand side is the module constant: a bare name in a field initialiser does not mean
   * the field itself.
   */
  protected readonly kind = kind;
  protected readonly joinRoom = opens('CChessJoinRoom');

  protected createRoom(): void {
    // Hands on the rules this screen was opened with, so the choice of times gets them without
    // another request.
    uicenter.show('CChessCreateRoomParamter', UILayer.sceneTop, { data: { resp: this.data } });
  }
}

export class UICChessCreateRoomParamter extends TimeChoice {
  protected readonly kind = kind;
}

export class UICChessJoinRoom extends RoomKeypad {
  protected readonly kind = kind;
}

export class UICreateRoomSuccess extends RoomCreated {
  /**
   * `as const` keeps the literal screen name in the type instead of widening it to string.
   */
  protected override readonly setupScreens = ['CChessCreateRoomParamter'] as const;

  override bgmType(): BgmType {
    return BgmType.cchess;
  }
}

export class UICCConfimJoin extends UIConfirmJoin {
  override bgmType(): BgmType {
    return BgmType.cchess;
  }
}

export class UICChessType extends MatchChoice {
  protected readonly kind = kind;
  /**
   * When rules 4 and 5 are both rated, the rated button joins 5, the later one.
   */
  protected readonly table = piecesMatchTable('cchess', 'gameTime', 'last');

  protected override others(): Choice[] {
    // The latest matching rule counts; if there is none, countOf receives undefined.
    const hint = this.countOf(this.rules.findLast(({ gt }) => gt === ENDGAME_POOL));
    return [{ name: 'btn_barrier', mark: '关', label: '残局闯关', hint, onTap: showEndgames }];
  }
}
