/*
 * Plugs gobang into the shared game server, with its join rules, setups and starting state;
 * `GobangRules` then plays each table. The rule in the setup decides how a game opens: the ranked
 * hall gives the competition rule, and other games get the public one unless the client asks
 * otherwise.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { GOBANG_SIZE, GobangRule } from '#rules/gobang/model.ts';
import { joinRules } from '../join-rules.ts';
import type { GamePlugin } from '../plugin.ts';
import type { State } from './progress.ts';
import { GobangRules } from './rules.ts';
import { SAMPLES } from './samples.ts';

/**
 * How many opening moves `firstMoves` reports, by whether the game is ranked.
 */
const FIRST_MOVES = { rated: 9, other: 6 };

export default {
  kind: GameKind.gobang,
  sideNames: { [ServerColor.Black]: '黑', [ServerColor.White]: '白' },
  firstColor: ServerColor.Black,
  joinRules: joinRules(GameKind.gobang, [
    { gt: 5, gameTime: 300, stepTime: 30, preStepTime: 60 },
    { gt: 10, gameTime: 600, stepTime: 60, preStepTime: 120 },
    { gt: 20, gameTime: 1200, stepTime: 120, preStepTime: 120 },
    // Black's first turn is three stones and the count.
    { gt: GameGt.RANK, gameTime: 900, stepTime: 90, preStepTime: 120 },
  ]),
  operations: [GameOp.HIT_COUNT, GameOp.GOBANG_CHANGE, GameOp.HIT_POINT],
  samples: SAMPLES,
  unchangedCode: GameRespCode.UNCHANGED,
  setupOf: ({ gt }) => ({ bs: GOBANG_SIZE, gr: gt === GameGt.RANK ? GobangRule.competition : GobangRule.public }),
  // A request may name the rule as 0 or 1; the board size is fixed and not read from it.
  readSetup: (params) => ({ bs: GOBANG_SIZE, gr: params.optionalInt('gr', { min: 0, max: 1 }) ?? GobangRule.public }),
  firstMoves: ({ gt }) => (gt === GameGt.RANK ? FIRST_MOVES.rated : FIRST_MOVES.other),
  // Builds new objects on each call, so no two games share a list of plays.
  initialState: (): State => ({ plays: [], swapped: false }),
  rules: (table) => new GobangRules(table),
} satisfies GamePlugin<State>;
