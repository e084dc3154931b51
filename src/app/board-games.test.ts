// @vitest-environment happy-dom
import { describe, expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import '#games/cchess/setup.ts';
import '#games/checkers/setup.ts';
import '#games/chess/setup.ts';
import '#games/go/setup.ts';
import '#games/gobang/setup.ts';
import { DRoom } from '#play/model/room.ts';
import { Guidance } from '#play/online/reward.ts';
import { CGameMgr } from '#play/router.ts';
import { ME, TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameState, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';

/**
 * One opening move per game in that game's own notation, sent as cmd by the test of accepted
 * moves.
 */
const FIRST_MOVES = {
  cchess: 'H2-E2',
  chess: 'e4',
  checkers: '32-28',
  go: 'play black d4',
  gobang: 'play black hh',
};

describe.each(['cchess', 'chess', 'checkers', 'go', 'gobang'] as const)('what %s does in its own way', (name) => {
  const kind = GameKind[name];
  // Lets one expectation serve all five games: isOneOf('go', 'gobang') is true in the run for go
  // and false in the run for chess.
  const isOneOf = (...names: (typeof name)[]) => names.includes(name);

  // Starts a quick match and lets a pushed reply seat the player. The bare sent() call discards
  // the requests made so far, so that a test sees just what its own messages cause. The game is
  // read last, once the join has been handled.
  function play() {
    const table = new TestTable(kind);
    const manager = CGameMgr.getMgrByGameType(kind);
    manager?.startFast();
    table.push(GameOp.QUICK_JOIN, table.record());
    table.sent();
    return { table, manager, game: DRoom.rule?.game };
  }

  // Chess and checkers answer with a GAME request; the other three must send none.
  it('fetches the game when a reply says that it is out of step', () => {
    const { table } = play();
    table.push(GameOp.VIEW_COUNT, undefined, { code: GameRespCode.OUT_OF_STEP });
    expect(table.sentOps().includes('GAME')).toBe(isOneOf('chess', 'checkers'));
  });

  // The waiting record comes first, so that there is a room to lose. Go and gobang stay on screen
  // after the refusal, and the other three close.
  it('closes a joined room that is gone', () => {
    const { table, game } = play();
    game?.enterRoom(RoomType.JOIN);
    table.push(GameOp.GAME, table.record({ s: GameState.Waiting }));
    table.push(GameOp.SNAPSHOT, undefined, { code: GameRespCode.GAME_GONE });
    expect(game?.isOnScreen).toBe(isOneOf('go', 'gobang'));
  });

  // Here too go and gobang stay on screen, while the other three leave.
  it('leaves the game when a quick match is refused', () => {
    const { table, game } = play();
    table.push(GameOp.QUICK_JOIN, undefined, { code: 3 });
    expect(game?.isOnScreen).toBe(isOneOf('go', 'gobang'));
  });

  // Neither player in the record has a colour. Xiangqi and gobang then make the bottom seat white,
  // chess and checkers make it black, and go leaves it undefined.
  it('gives a player without a colour his own', () => {
    const { table, game } = play();
    table.push(GameOp.GAME, table.record({ pp: [{ id: ME }, { id: 'rival' }] }));
    const black = isOneOf('chess', 'checkers') ? ServerColor.Black : undefined;
    expect(game?.seats.bottom.color).toBe(isOneOf('cchess', 'gobang') ? ServerColor.White : black);
  });

  // The step count reaches 1 in all five, but the message that comes with the move is shown by
  // xiangqi alone.
  it('shows the text of an accepted move', () => {
    const { table, game } = play();
    table.push(GameOp.MOVE, { s: 1, cmd: FIRST_MOVES[name] }, { msg: '长将' });
    expect([game?.currentStep, table.toasts]).toEqual([1, isOneOf('cchess') ? ['长将'] : []]);
  });

  // Two separate abilities are checked: xiangqi, go and gobang take over the title of a relay, but
  // just xiangqi and go also read its books and clocks.
  it('takes relays', () => {
    const { table, game } = play();
    const chessBooks = [{ book: '', step: 0 }];
    table.push(GameOp.LIVE, table.record({ tt: '直播' }));
    expect(game?.gameInfo?.tt === '直播').toBe(isOneOf('cchess', 'go', 'gobang'));
    table.push(GameOp.GAME, table.record({ chessBooks }));
    table.push(GameOp.LIVE_TIME, [{ colorType: 1, timeLeft: 5 }]);
    // The message times a single side, which may sit at the top or the bottom, so a clock on
    // either seat counts.
    const hasClock = !!(game?.seats.top.eleTime ?? game?.seats.bottom.eleTime);
    expect([game?.isEleGame, hasClock]).toEqual(Array(2).fill(isOneOf('cchess', 'go')));
  });

  it('rewards a newcomer’s agreed draw', () => {
    const { table } = play();
    DUser.guidance = Guidance.Newcomer;
    table.push(GameOp.CNF_DRAW, { a: true, s: GameState.Ended, rs: '1/2-1/2' });
    expect(table.screens.has('GetItem')).toBe(isOneOf('checkers', 'gobang'));
  });

  // Two rooms are created in turn. Go remembers both and deletes both; the others hold just the
  // latest, so "b" alone goes.
  it('deletes the rooms that it still holds', async () => {
    const table = new TestTable(kind);
    const manager = CGameMgr.getMgrByGameType(kind);
    for (const id of ['a', 'b']) {
      manager?.startCreate({ t: kind });
      const record = table.record({ id, gt: GameGt.FRIEND, s: GameState.Waiting });
      await table.answer(GameOp.NEW, { ...record, pp: record.pp?.slice(1) }, { group_id: id });
    }
    table.sent();
    manager?.dealCreate();
    expect(table.sent().map(({ groupId }) => groupId)).toEqual(isOneOf('go') ? ['a', 'b'] : ['b']);
  });
});
