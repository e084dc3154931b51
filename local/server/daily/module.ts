/*
 * Binds the daily puzzle routes to three services. A handler narrows the request's parameters,
 * passes them on with the player's id, and returns what the service gives back. `DailyTries`
 * meters and judges the tries, `Champions` answers for the day's winners, and `Submissions` takes
 * the positions that players offer. Routes that act on one question mostly fetch it through
 * `questionIn`, so the check of what a player may open sits in one place.
 */
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { DAILY_KINDS, TryStatus } from '#protocol/replies/daily.ts';
import { MAX_RECORD } from '../books/module.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { ANSWER_LENGTH } from '../puzzles/answer.ts';
import type { Call, Routes } from '../router.ts';
import { Champions } from './champions.ts';
import { questionOf } from './questions.ts';
import { KNOWLEDGE_POINTS, type Offer, Submissions } from './submissions.ts';
import { DailyTries } from './tries.ts';

const kindOf = (params: Params) => params.oneOf('type', DAILY_KINDS);
const statusOf = (params: Params) => params.oneOf('status', [TryStatus.failed, TryStatus.solved]);
/**
 * Narrower than `kindOf`: `KNOWLEDGE_POINTS` has keys for these two games alone, and the list of
 * knowledge points below is indexed with the result.
 */
const bookKindOf = (params: Params) => params.oneOf('type', [GameKind.cchess, GameKind.chess]);

/**
 * Picks its fields by name, so whatever else a posted item carries, such as an `id`, goes no
 * further.
 */
function offerOf(item: Params): Offer {
  return {
    type: bookKindOf(item),
    bookId: item.int('bookId'),
    chessBook: item.text('chessBook', MAX_RECORD),
    knowledgeName: item.text('knowledgeName'),
    playerColor: item.oneOf('playerColor', [ServerColor.Black, ServerColor.White]),
  };
}

export default function dailyRoutes(routes: Routes, ctx: Context): void {
  const tries = () => ctx.service(DailyTries);
  const champions = () => ctx.service(Champions);
  // Fetched while the routes are set up, unlike the two above, so the `Review` that its
  // constructor makes exists before the first request.
  const submissions = ctx.service(Submissions);
  // The lower bound matters: with a bank of 12 puzzles, -12 % 12 is -0, which would index the
  // first puzzle and give it a negative day.
  const idIn = (params: Params) => params.int('questionId', { min: 0 });
  const questionIn = ({ player, params }: Call) => tries().question(player.playerId, kindOf(params), idIn(params));
  // Each service erases its own records. One that keeps something new about a player needs a line
  // here.
  ctx.service(Players).deleted.add((playerId) => {
    tries().forget(playerId);
    champions().forget(playerId);
    submissions.forget(playerId);
  });

  routes.get('api/daily/question/day', ({ player, params }) => tries().day(player.playerId, kindOf(params)));
  // To the player any refusal means that he has no try left, so an old question is refused only at its start.
  routes.get('api/daily/question/freeNum', ({ player, params }) =>
    tries().check(player.playerId, questionOf(kindOf(params), idIn(params))),
  );
  // The question serves just to name the game. The bought try joins that game's allowance and can
  // be spent on another of its questions.
  routes.get('api/daily/question/coinBuy', (call) => tries().buy(call.player.playerId, questionIn(call).kind));
  routes.get('api/daily/question/answer/start', (call) => tries().start(call.player.playerId, questionIn(call)));
  // A failed claim may come without an answer, since `submit` has the answer judged only when the
  // claim is solved.
  routes.post('api/daily/question/answer/submit', (call) => {
    const { player, params } = call;
    const answer = params.optionalText('submitAnswer', ANSWER_LENGTH) ?? '';
    return tries().submit(player.playerId, questionIn(call), statusOf(params), answer);
  });
  // A question that was started but never submitted has no status yet, so it shows up under
  // neither filter.
  routes.get('api/daily/question/list', ({ player, params }) => ({
    list: params.page(tries().history(player.playerId, kindOf(params), statusOf(params))),
  }));

  routes.get('api/daily/question/champion', ({ params }) => champions().today(kindOf(params)));
  routes.get('api/daily/question/championSolution', ({ player, params }) =>
    champions().solution(player.playerId, kindOf(params), params.int('id')),
  );
  routes.get('api/daily/question/checkChampion', ({ player, params }) =>
    champions().award(player.playerId, kindOf(params)),
  );
  routes.get('api/daily/question/receiveAward', ({ player, params }) =>
    champions().pay(player.playerId, kindOf(params)),
  );

  routes.get('api/daily/player/knowledgePoint/list', ({ params }) =>
    KNOWLEDGE_POINTS[bookKindOf(params)].map((name) => ({ name })),
  );
  // The whole body is turned into offers before `submit` runs, so nothing is stored until the last
  // item has been read.
  routes.post('api/daily/player/submitBook', ({ player, params }) =>
    submissions.submit(player.playerId, params.items().map(offerOf)),
  );
  routes.get('api/daily/player/list', ({ player, params }) => ({
    list: params.page(submissions.list(player.playerId, bookKindOf(params))),
  }));
  routes.control('review-puzzle', (params) => submissions.review(params.int('id'), params.optionalText('reason')));
}
