import { ComputerGame } from '#halls/frame/computer-game.ts';
import { RuleType } from '#halls/frame/match.ts';
import { FriendChoice } from '#halls/rooms/friend-choice.tsx';
import { LevelChoice, type LevelTable } from '#halls/rooms/level-choice.tsx';
import { MatchChoice, type MatchTable } from '#halls/rooms/match-choice.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { GOBANG_SIZE, GobangColor } from '#rules/gobang/model.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { gobangLocalRules, LEVELS } from '../game/local.ts';

const kind = GameKind.gobang;

export const computerGame = new ComputerGame(kind, 'GoBangGame');

export class UIGoBangAiFight extends LevelChoice {
  protected readonly table: LevelTable = {
    game: computerGame,
    levels: LEVELS,
    levelNames: gobangLocalRules.levelNames,
    event: (strength) => `gobang_machine_${strength}`,
    newGame: (level) => ({
      boardsize: GOBANG_SIZE,
      level,
      color: Math.random() >= 0.5 ? GobangColor.BLACK : GobangColor.WHITE,
    }),
    closesForNewGame: true,
  };
}

export class UIGoBangFriendsFight extends FriendChoice {
  protected readonly kind = kind;

  protected createRoom(): void {
    uicenter.show('GoBangCreateRoom', UILayer.sceneTop);
  }

  protected joinRoom(): void {
    uicenter.show('GoJoinRoom', UILayer.sceneTop, { data: kind });
  }
}

export class UIGoBangFastFight extends MatchChoice {
  protected readonly kind = kind;
  protected readonly table: MatchTable = {
    rated: { event: 'gobang_play_random_assess', takes: 'first' },
    countsBy: 'none',
    pools: [
      { name: 'btn_five', minutes: 5, event: 'gobang_play_random_five', ruleType: RuleType.byoYomi },
      { name: 'btn_ten', minutes: 10, event: 'gobang_play_random_ten', ruleType: RuleType.byoYomi },
      { name: 'btn_twenty', minutes: 20, event: 'gobang_play_random_twenty', ruleType: RuleType.byoYomi },
    ],
    board: { boardsize: GOBANG_SIZE, komi: 7.5, color: GobangColor.EMPTY, handicap: 0, level: 0 },
  };
}
