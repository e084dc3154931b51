// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { DCache } from '#core/storage/cache.ts';
import { Owner } from '#engine/owner.ts';
import { enterRoom } from '#play/model/room.ts';
import { GAME_ID, ME, RIVAL, TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type GameRecord, ServerColor } from '#protocol/game.ts';
import { SolveNoticeType } from '#protocol/go-contest.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { GoColor } from '#rules/go/model.ts';
import '../setup.ts';
import { DTerritory } from '../estimates.ts';
import { boardOfLine } from '../line.ts';
import { CGOMgr } from './manager.ts';
import { roomRules } from './room-rules.ts';

const OWN = { from_id: ME };

/** The user has white, and black has opened. */
function play(changes?: GameRecord) {
  const table = new TestTable(GameKind.go);
  CGOMgr.startFast();
  table.push(GameOp.QUICK_JOIN, table.record({ bs: 9, km: 7.5, tt: '快速对局', b: '(;SZ[9];B[ee])', ...changes }));
  // Empties the list of sent messages, so that a test sees only what it causes itself.
  table.sent();
  return { table, game: CGOMgr.getFastGame() };
}

it('numbers its moves, and announces only the pass of the other player', () => {
  const { table, game } = play();
  game.passCall();
  // The record holds one move, so the pass goes out as number 2. Its echo makes no toast; only
  // Black's pass as move 3 does, and the two passes leave the game going with White to move.
  expect(table.sent()).toEqual([{ op: GameOp.MOVE, body: { cmd: 'play white pass', s: 2 }, groupId: GAME_ID }]);
  table.push(GameOp.MOVE, { s: 2, cmd: 'play white pass' }, OWN);
  table.push(GameOp.MOVE, { s: 3, cmd: 'play black pass' });
  expect([table.toasts, game.isSelfTurn()]).toEqual([['对手此回合选择停一手'], true]);
});

it.each([
  { what: 'an unreadable move', body: { s: 2, cmd: 'play white' }, changes: OWN, asks: ['GAME'], toasts: [] },
  { what: 'a ko', changes: { code: GameRespCode.ILLEGAL_MOVE }, asks: [], toasts: ['无效落子'] },
  { what: 'another failure', changes: { code: GameRespCode.FAIL, msg: '不行' }, asks: ['GAME'], toasts: ['不行'] },
  { what: 'the failure of another game', changes: { code: GameRespCode.FAIL, group_id: 'g2' }, asks: [], toasts: [] },
])('plays nothing for $what', ({ body, changes, asks, toasts }) => {
  const { table, game } = play();
  table.push(GameOp.MOVE, body, changes);
  // The step stays at 1, the opening stone, in each case. 'GAME' is the request for the record: an
  // unreadable move and a general failure ask for it, while a ko is only reported and a message
  // for g2 has no effect.
  expect([game.currentStep, table.sentOps(), table.toasts]).toEqual([1, asks, toasts]);
});

it.each([
  { what: 'its echo', op: GameOp.MOVE, body: { s: 2, cmd: 'play white a1' }, changes: OWN },
  { what: 'a ko', op: GameOp.MOVE, changes: { code: GameRespCode.ILLEGAL_MOVE } },
  { what: 'a record', op: GameOp.SNAPSHOT, body: { id: GAME_ID, s: 2, b: '(;SZ[9];B[ee])' } },
  { what: 'nothing else', op: GameOp.MOVE, changes: { code: GameRespCode.MOVE_HELD, msg: '请稍候' }, stays: true },
])('keeps the board shut from a move until $what', ({ op, body, changes, stays = false }) => {
  const { table, game } = play();
  game.sendMove({ cmd: 'play white a1' });
  expect(game.awaitsEcho).toBe(true);
  table.push(op, body, changes);
  // The echo, the refusal and the record each clear the flag in a different place in the
  // controller: `onMoved`, `onMoveRefused` and `takeRecord`. A held move goes through
  // `onMoveRefused` too, but leaves it set.
  expect(game.awaitsEcho).toBe(stays);
});

it.each([
  { op: GameOp.CONFIRM, from_id: RIVAL, toasts: ['对方不同意数子结果'] },
  { op: GameOp.CONFIRM, from_id: ME, toasts: [] },
  { op: GameOp.CNF_NEED_CNF_COUNTING, from_id: RIVAL, toasts: ['对方拒绝数子结果!'] },
  { op: GameOp.CNF_NEED_CNF_COUNTING, from_id: ME, toasts: ['您已拒绝数子结果!'] },
])('drops a count that $from_id refuses by $op', ({ op, from_id, toasts }) => {
  const { table } = play();
  table.push(GameOp.NEED_CNF_COUNTING, { b: 44, w: 37, r: 'W+0.25' });
  expect(table.screens.get('GoConfirmCounting')?.data).toMatchObject({ names: { black: '对手', white: '我' } });
  table.push(op, { a: false }, { from_id });
  // The window closes whoever refuses and by either operation. The wording depends on both, and
  // the user's own CONFIRM is silent.
  expect([table.screens.has('GoConfirmCounting'), table.toasts]).toEqual([false, toasts]);
});

it('holds the clocks until both have answered a count, which names the stones that each has taken', () => {
  // White's stone at aa sits in the corner with two neighbours, ba and ab. Black holds ba already,
  // so his move at ab takes it.
  const { table, game } = play({ b: '(;SZ[9];B[ba];W[aa];B[ab])' });
  const timeLeft = () => game.seats.bottom.player?.gameTime;
  table.push(GameOp.NEED_CNF_COUNTING, { b: 44, w: 37, r: 'W+0.25' });
  // Black has taken one, which white has lost.
  expect(table.screens.get('GoConfirmCounting')?.data).toMatchObject({ captureInfo: { black: 0, white: 1 } });
  const before = timeLeft();
  table.push(GameOp.CONFIRM, { a: true });
  vi.advanceTimersByTime(10_000);
  expect(timeLeft()).toBe(before);
  table.sent();
  // The refusal asks for the record and lets the clock run, so after three seconds less time is
  // left.
  table.push(GameOp.CNF_NEED_CNF_COUNTING, { a: false });
  vi.advanceTimersByTime(3000);
  expect(table.sentOps()[0]).toBe('GAME');
  expect(timeLeft()).toBeLessThan(before ?? 0);
});

it('plays on after a pass written as "tt", and leaves it out of a position sent for an estimate', () => {
  // KM[375] in the text is not used: the komi of 7.5 in the record is what the estimate sends.
  const { table, game } = play({ b: '(;SZ[9]KM[375];B[tt])' });
  table.push(GameOp.MOVE, { s: 2, cmd: 'play white e5' }, OWN);
  // The pass counts as move 1, so White's stone is move 2. On nine rows e5 is column 4 and row 9 -
  // 5 = 4 from the top, and -1 is White.
  expect([game.currentStep, boardOfLine(game.line).get([4, 4])]).toEqual([2, -1]);
  game.territory.territoryCall(game.line);
  const bk = '(;GM[1]FF[4]CA[UTF-8]SZ[9]HA[0]KM[7.5]GN[快速对局]PB[对手]BR[]PW[我]WR[]RU[Chinese];W[ee])';
  expect(table.sent()).toMatchObject([{ body: { bk } }]);
});

it.each([
  { HA: 2, ha: undefined, km: 7.5, stones: 0, whiteBegins: false },
  { HA: 0, ha: 3, km: 3, stones: 3, whiteBegins: true },
  { HA: 2, ha: 2, km: 0, stones: 2, whiteBegins: false },
])('lays $ha handicap stones whatever the text says, with a komi of $km', ({ HA, ha, km, stones, whiteBegins }) => {
  const { game } = play({ b: `(;SZ[9]HA[${HA}])`, ha, km });
  // Empty points are 0, so what `filter` leaves is the stones. The user is White, so `isSelfTurn`
  // tells whether White begins: with 3 stones and a komi of 3 he does, with 2 and a komi of 0 he
  // does not.
  const laid = boardOfLine(game.line).signMap.flat().filter(Boolean);
  expect([laid.length, game.isSelfTurn()]).toEqual([stones, whiteBegins]);
});

it('keeps the finished game as SGF, and still takes estimates for its review', () => {
  const { table, game } = play();
  const stored = vi.spyOn(DCache, 'setLocalDataByString').mockReturnValue();
  const estimated = vi.fn();
  const screen = new Owner();
  game.territory.hearAnswers(screen);
  screen.listen(game.boardEvents, 'estimated', estimated);
  table.push(GameOp.RESIGN, { rs: 'W+R' });
  expect(stored).toHaveBeenCalledWith(GAME_ID, expect.stringMatching(/GN\[快速对局]PB\[对手].*RE\[W\+R];B\[ee]\)$/));

  // The points are the last 81 codes.
  table.push(GameOp.TERRITORY, { r: '0', t: [2, 2, '-2', 3, 2, '-3', 1, -1, ...new Array(75).fill(0)] });
  const { WHITE, BLACK, EMPTY } = GoColor;
  // Of the 83 codes the first two are dropped. The next six are -2, 3, 2, -3, 1 and -1, some of
  // them as text, and give White, White, Black, Black and twice nobody.
  const owners = [WHITE, WHITE, BLACK, BLACK, EMPTY, EMPTY].map((color) => ({ color }));
  expect(estimated.mock.lastCall?.[0].points.slice(0, 6)).toMatchObject(owners);
  screen.release();
});

it('answers an estimate outside a game once, and only by its own key', () => {
  const table = new TestTable(GameKind.go);
  const answered = vi.fn();
  DTerritory.reqTerritoryOnlyBySgf('(;SZ[9];B[ee])', new Owner(), answered);
  // Three answers arrive: the game's key is not the one that asked, the first '1' is taken, and
  // the second finds no one waiting.
  for (const group_id of [GAME_ID, '1', '1']) table.push(GameOp.TERRITORY, { t: new Array(81).fill(2) }, { group_id });
  expect(answered.mock.calls.map(([{ points }]) => points.length)).toEqual([81]);
});

it('asks for a computer game, names the computer, accepts the rematch, and asks anew', () => {
  const table = new TestTable(GameKind.go);
  CGOMgr.startAi({ level: 3, komi: 7.5, boardsize: 19, color: GoColor.WHITE, handicap: 0 });
  // Level 3 goes out as 10 + 3 = 13.
  expect(table.sent()[0]?.body).toEqual({ t: 1, km: 7.5, bs: 19, c: 1, ha: 0, lv: 13, gt: 11 });
  const pp = [{ id: RIVAL }, { id: ME, c: ServerColor.White }];
  const record = table.record({ pp });
  table.push(GameOp.SERVER_AI, record);
  const game = CGOMgr.getMatchGame();
  table.push(GameOp.RESIGN, { rs: 'B+R' });
  table.push(GameOp.START, { ...record, id: 'g2' }, { group_id: 'g2' });
  const computer = game.seats.top.player;
  // The rematch comes as START with a new id and names no computer, so the name and rank were put
  // on the seat again.
  expect([game.gameId, computer?.nn, computer?.getRank(GameKind.go)]).toEqual(['g2', '枰澜围棋棋童', '人机对弈 简单']);
  // The record gives the rival no colour; it follows from the user's White.
  expect(computer?.c).toBe(ServerColor.Black);

  table.push(GameOp.RESIGN, { rs: 'B+R' }, { group_id: 'g2' });
  table.sent();
  game.computer.startAiAgain();
  expect(table.sent()).toMatchObject([{ op: GameOp.SERVER_AI, body: { lv: 13, c: 1 } }]);
  table.push(GameOp.SERVER_AI, { ...record, id: 'g3' }, { group_id: 'g3' });
  expect(game.gameId).toBe('g3');
});

it("shows a contestant his own problem and answer, and none of the rival's", () => {
  const subject = [
    { sgf: '(;SZ[9]AB[aa])', color: ServerColor.Black },
    { sgf: '(;SZ[13]AB[aa])', color: ServerColor.Black, opt: { [ME]: 'B[cc]', [RIVAL]: 'B[dd]' } },
    { sgf: '(;SZ[9]AW[bb])', color: ServerColor.White },
  ];
  const b = JSON.stringify({ qn: 3, subject, ci: { [ME]: 1, [RIVAL]: 0 } });
  const { table, game } = play({ gt: GameGt.SOLVE, b, bs: 19 });
  enterRoom(RoomType.SOLVE);
  expect([table.screens.has('GoSolveGame'), table.screens.has('GoGame')]).toEqual([true, false]);
  table.push(GameOp.MOVE, { s: 2, cmd: 'play black e5' });
  // The user is at index 1, a 13-row problem. His B[cc] is the third row from the top, 13 - 2 =
  // 11, so c11. The rival's e5 has left no trace.
  expect([game.line.moves, boardOfLine(game.line).width, game.isSelfTurn()]).toEqual([['play black c11'], 13, true]);
  table.sent();
  game.sendMove({ cmd: 'play black d13' });
  // The top row is 13 on the problem's board and 19 on the wire, where the record's size of 19
  // counts.
  expect(table.sent()).toMatchObject([{ op: GameOp.MOVE, body: { cmd: 'play black d19', s: 2 } }]);

  const noticed = vi.fn();
  game.listen(Dispatcher, UI_EVENT.SOLVE_TIME_OUT, noticed);
  table.push(GameOp.SOLVE_TIME_OUT, { playerId: ME, type: SolveNoticeType.Right, data: { ci: 2 } });
  table.push(GameOp.SOLVE_TIME_OUT, { playerId: RIVAL, type: SolveNoticeType.Right, data: { ci: 1 } });
  table.push(GameOp.SOLVE_TIME_OUT, undefined, { code: GameRespCode.FAIL, msg: '挑战暂停' });
  // Only the user's notice moves him on, to the third problem with no answer yet and White to
  // play. The rival's is still announced, which makes two; the failed message gives only a toast.
  expect([game.currentStep, game.currentColor, noticed.mock.calls.length]).toEqual([0, ServerColor.White, 2]);
  expect(table.toasts).toEqual(['挑战暂停']);
});

it('describes a room to the player who joins it', () => {
  // 5400 seconds are 1 hour 30 minutes. The 60 is shown as the time for the first move, as no time
  // per move is given.
  expect(roomRules({ bs: 19, tm: 5400, pst: 60, c: 2, km: 7.5 }).join('\n')).toBe(
    '棋盘：19路盘\n局时：1小时30分钟\n步时：无(第一手60秒)\n黑白选择：猜先\n贴目设置：分先/黑贴7.5目',
  );
});
