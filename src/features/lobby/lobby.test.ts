// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { HallScene } from './hall-scene.tsx';
import { Interruptions } from './interruptions.ts';
import { PopupChain } from './popup-chain.ts';
import { offerResume } from './resume.ts';

/**
 * One scene serves as owner in all tests; it is released after each, so that a test's
 * subscriptions do not reach the next.
 */
const lobby = new HallScene();
/**
 * Replaces the request function beneath the API calls, so whatever a test asks for gets this one
 * result. Code 1 makes it a successful reply.
 */
const answer = (result: unknown) => vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result }));

beforeEach(() => {
  vi.spyOn(uicenter, 'show').mockImplementation(() => undefined);
});

afterEach(() => {
  lobby.release();
  vi.restoreAllMocks();
});

describe('the chain of pop-ups', () => {
  const { SIGN, NOTICE, ACTIVITY, FLOAT } = EHallWindow;

  // SIGN runs last even when it is listed first, and a repeated kind runs once. FLOAT without
  // advertisements and the unknown 5 both hold up the NOTICE behind them, so nothing runs.
  it.each([
    [
      [NOTICE, ACTIVITY, SIGN],
      ['notice', 'candy', 'dot'],
    ],
    [
      [SIGN, SIGN, NOTICE, SIGN, NOTICE],
      ['notice', 'dot'],
    ],
    [[FLOAT, NOTICE], []],
    [[5, NOTICE], []],
  ])('%j runs %j', async (sortList, expected) => {
    const ran: string[] = [];
    // A fake step notes its name and at once reports its window as done, which is the signal the
    // chain waits for.
    const step = (name: string, kind: EHallWindow) => async () => {
      ran.push(name);
      stageBus.event(UI_EVENT.HALL_WINDOW, kind);
    };
    answer({ sortList });
    DUser.arrFloatAdvertisingMsg = [];
    vi.spyOn(CNoticMgr, 'getHallAnnouncement').mockImplementation(step('notice', NOTICE));
    // The chain needs just these two methods of the entries. The dot sends no window event, unlike
    // the candy step.
    const chain = new PopupChain(
      lobby,
      {
        refreshSignDot: () => ran.push('dot'),
        openCandyEvent: step('candy', ACTIVITY),
      },
      new Interruptions(lobby),
    );
    chain.listen();
    await chain.start();
    // One more event after the end must neither repeat a step nor wake a chain that has stopped.
    stageBus.event(UI_EVENT.HALL_WINDOW, ACTIVITY);
    expect(ran).toEqual(expected);
  });
});

describe('the way back', () => {
  const { cchess, go, sudoku } = GameKind;
  const deskInfo = '{"si":2,"ruleId":801,"deskId":7}';

  // Gives the options of the first tip, or undefined if none was shown. The tip is a fake, so a
  // test presses its button by calling okCall.
  async function offer(game: UnfinishedGame) {
    const tips = vi.spyOn(uicenter, 'showSystemTip').mockReturnValue();
    answer(game);
    await offerResume(lobby, new Interruptions(lobby));
    return tips.mock.calls[0]?.[0];
  }

  // A gameTime of 300 seconds reads as 5分钟场, and a match without a title as 《比赛》. The last two
  // rows differ in gameId alone: with it a game is running, without it he has merely taken a seat.
  it.each<[UnfinishedGame, string]>([
    [{ type: cchess, gt: GameGt.FRIEND, gameTime: 300, gameId: 'g' }, '象棋-好友对局5分钟场有'],
    [{ type: cchess, gt: GameGt.RANK, gameId: 'g' }, '象棋-棋力测评有'],
    [{ type: go, gt: GameGt.SERVER_AI, gameId: 'g' }, '围棋有'],
    [{ type: cchess, gt: GameGt.MATCH, competitionCode: 'c', gameId: 'g' }, '《比赛》有'],
    [{ type: sudoku, title: '初级场', deskInfo, gameId: 'g' }, '数独-初级场有'],
    [{ type: sudoku, title: '初级场', deskInfo }, '数独-初级场已落座'],
  ])('%j is named', async (game, text) => {
    expect((await offer(game))?.tip).toContain(`您在${text}`);
  });

  // The server may say that nothing runs with an empty object or with zeros, and both must stay
  // silent.
  it.each([{}, { gt: GameGt.UNKNOW, rank: 0, gameTime: 0 }])('is not offered when nothing runs (%j)', async (none) => {
    expect(await offer(none)).toBeUndefined();
  });

  it('opens a graded sudoku exam only through the tip, with the sudoku hall preloaded', async () => {
    // Calls done at once in place of loading, so the screen has been asked for by the time okCall
    // returns.
    const preload = vi.spyOn(uicenter, 'showPreLoadUI').mockImplementation((_, done) => void done());
    const watch = vi.spyOn(CGameMgr, 'startWatch');
    // For an exam deskInfo is a bare number and not JSON; the "12" comes back below as rank 12.
    const tip = await offer({ type: GameKind.sudokuExam, deskInfo: '12' });
    expect(uicenter.show).not.toHaveBeenCalled();
    tip?.okCall?.();
    expect(preload.mock.calls[0]?.[0]).toBe(EHallBtnType.SUDOKU);
    expect(uicenter.show).toHaveBeenCalledWith('SudoExamGame', UILayer.sceneTop, {
      data: { rank: 12, isReload: true, type: 1 },
      group: 'sudoku',
    });
    // The exam opens as a screen of its own and must not go the way of a watched game.
    expect(watch).not.toHaveBeenCalled();
  });
});
