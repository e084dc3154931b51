/*
 * Plugs go into the shared game server, with its join rules, setups, starting state, result codes
 * and sample games. `initialState` gives a game its state, and `rules` later reads from that state
 * whether the table plays a contest or ordinary go. A game against the computer has its own way
 * in: `install` registers a socket operation, and `playComputer` answers it by picking a house
 * rival and starting an unrated game at once.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { DRAWN_COLOR, otherColor, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../../context.ts';
import { Hub } from '../../socket/hub.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { drawColor } from '../chance.ts';
import type { Terms, Verdict } from '../game.ts';
import { Games } from '../games.ts';
import { House } from '../house.ts';
import type { GamePlugin } from '../plugin.ts';
import { ContestRules, newContest } from './contest.ts';
import { serveEstimates } from './estimates.ts';
import { GoRules, LEVEL_BASE } from './rules.ts';
import { SAMPLES } from './samples.ts';
import { JOIN_RULES, readSetup, setupOf } from './setup.ts';
import type { GoState } from './state.ts';
import { serveVariations } from './variations.ts';

const TOP_LEVEL = 9;
const HOW_WON: Partial<Record<Verdict['cause'], string>> = { resign: 'R', time: 'T', offline: 'F' };

function playComputer(ctx: Context, { playerId, params }: SocketRequest): void {
  const games = ctx.service(Games);
  // The wire level runs from 11 to 19; `GoRules.think` takes `LEVEL_BASE` off again, so the engine
  // sees 1 to 9.
  const setup = { ...readSetup(params), lv: params.int('lv', { min: LEVEL_BASE + 1, max: LEVEL_BASE + TOP_LEVEL }) };
  const terms: Terms = { kind: GameKind.go, gt: GameGt.SERVER_AI, title: '人机对弈', setup, rated: false };
  games.checkFree(playerId, terms);
  const drawn = drawColor();
  // A missing colour counts as a wish for a draw.
  const color = setup.c === undefined || setup.c === DRAWN_COLOR ? drawn : setup.c;
  const computer = { playerId: ctx.service(House).rivalFor(playerId, terms).playerId, color: otherColor(color) };
  games.start(terms, [{ playerId, color }, computer], GameOp.SERVER_AI);
}

export default {
  kind: GameKind.go,
  sideNames: { [ServerColor.Black]: '黑', [ServerColor.White]: '白' },
  firstColor: ServerColor.Black,
  joinRules: JOIN_RULES,
  operations: [GameOp.COUNTING, GameOp.CNF_COUNTING, GameOp.NEED_CNF_COUNTING],
  samples: SAMPLES,
  tooDearCode: GameRespCode.ENTRY_TOO_DEAR,
  setupOf,
  readSetup,
  firstMoves: () => 1,
  // A komi left out is not 0 here, so it does not hold the sides by itself.
  keepsSides: ({ gt, setup }) => gt === GameGt.SERVER_AI || !!setup.ha || setup.km === 0,

  // Black winning by resignation gives `B+R`. A cause that `HOW_WON` lacks leaves nothing after
  // the plus, as in `W+`.
  resultCode: ({ winner, cause }) =>
    winner === undefined ? '0' : `${winner === ServerColor.Black ? 'B' : 'W'}+${HOW_WON[cause] ?? ''}`,

  initialState: (terms, _previous, players): GoState => ({
    moves: [],
    passes: 0,
    doublePasses: 0,
    contest: terms.gt === GameGt.SOLVE ? newContest(terms, players) : undefined,
  }),

  rules(table) {
    const { contest } = table.game.state;
    return contest ? new ContestRules(table, contest) : new GoRules(table);
  },

  install(routes, ctx) {
    ctx.service(Hub).handle(GameOp.SERVER_AI, (request) => playComputer(ctx, request), [GameKind.go]);
    serveEstimates(routes, ctx);
    serveVariations(routes, ctx);
  },
} satisfies GamePlugin<GoState>;
