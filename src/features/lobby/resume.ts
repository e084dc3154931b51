import { Logger } from '#core/log/log.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { isMissing } from '#net/http/failure.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { DGameCheck } from '#play/model/checks.ts';
import { DGame } from '#play/model/game.ts';
import { setJoinRule } from '#play/model/room.ts';
import { enterOwnGame } from '#play/online/own-game.ts';
import { CGameMgr } from '#play/router.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import { GameGt, GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type { Desk } from '#protocol/tables.ts';
import { HallResLoad } from '#ui/hall-table.ts';
import { GAME_GROUPS, Hold, UILayer } from '#ui/layers.ts';
import type { Screens } from '#ui/registry.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { Interruptions } from './interruptions.ts';

const RETRY_MS = 3000;

type ExamScreen = 'SudoExamGame' | 'GoBangExamGame' | 'CheckersExamGame' | 'EatGame';

interface Exam {
  title: string;
  kind: PlayableKind;
  screen: ExamScreen;
  data: Screens[ExamScreen];
}

function examOf({ type, rank = 0, area, examId, bigCode, smallCode, deskInfo }: UnfinishedGame): Exam | undefined {
  const isReload = true;
  const sudoku = { kind: GameKind.sudoku, screen: 'SudoExamGame' } as const;
  const gobang = { kind: GameKind.gobang, screen: 'GoBangExamGame' } as const;
  switch (type) {
    case GameKind.sudokuSimulation: {
      const title = `${ComSystemFun.transitionESudoExamRankToStr(rank)}的模拟题正在进行中！`;
      return { ...sudoku, title, data: { rank, isReload, type: 0 } };
    }
    case GameKind.sudokuExamLevel: {
      const level = ComSystemFun.levelRankName({ rank, area }, '带');
      return { ...sudoku, title: `数独${level}考核`, data: { levelRank: rank, isReload, type: 2, code: examId } };
    }
    case GameKind.sudokuExam:
      // This exam's rank travels in `deskInfo`.
      return { ...sudoku, title: '数独考级', data: { rank: Number(deskInfo), isReload, type: 1 } };
    case GameKind.gobang_exam:
      return { ...gobang, title: '五子棋考核正在进行中！', data: { rank, isReload, examType: type } };
    case GameKind.gobang_simulation:
      return { ...gobang, title: '五子棋模拟考核正在进行中！', data: { rank, isReload, examType: type } };
    case GameKind.checkers_exam: {
      const data = { rank, isReload, examType: type };
      return { kind: GameKind.checkers, screen: 'CheckersExamGame', title: '国际跳棋考核正在进行中！', data };
    }
    case GameKind.eat:
      return {
        kind: GameKind.go,
        screen: 'EatGame',
        title: '吃子游戏正在进行中！',
        data: { bigCode, smallCode, isReload },
      };
    default:
      return undefined;
  }
}

function deskOf({ deskInfo }: UnfinishedGame): Desk | undefined {
  const { deskId, ruleId, si } = (deskInfo && parseJsonObject(deskInfo)) || {};
  const isId = (id: unknown) => typeof id === 'number' || typeof id === 'string';
  return isId(deskId) && isId(ruleId) ? { deskId, ruleId, si: Number(si) || undefined } : undefined;
}

function roomName({ type, gt, title = '', gameTime, roomId = '' }: UnfinishedGame): string {
  if (type === GameKind.sudoku) return title;
  if (gt === GameGt.RANK) return '棋力测评';
  if (gt === GameGt.CLUB) return `棋社房间${roomId}`;
  if (!gameTime || (gt !== GameGt.FAST && gt !== GameGt.FRIEND)) return '';
  return `${gt === GameGt.FRIEND ? '好友对局' : ''}${gameTime / 60}分钟场`;
}

function gameTitle(game: UnfinishedGame): string {
  if (game.competitionCode && game.gt === GameGt.MATCH) return `《${game.title || '比赛'}》`;
  const kind = game.type ? DGame.getGameKindDes(game.type) : '';
  return [kind, roomName(game)].filter(Boolean).join('-');
}

function returnToDesk(type: GameKind, { si, ruleId, deskId }: Desk): void {
  const rule = { si, id: String(ruleId), type };
  setJoinRule(rule);
  CTableMgr.showSeatHall(rule, false, deskId);
}

/**
 * Offers the way back to the exam, seat or game that the player has left unfinished. `onNone` runs if there is none any
 * more.
 */
export async function offerResume(lobby: Screen, interruptions: Interruptions, onNone?: () => void): Promise<void> {
  const reply = await lobby.own(DGameCheck.req());
  if (!reply.ok) {
    Logger.debug('HallScene', 'no answer about a running game', reply.msg);
    if (isMissing(reply)) lobby.after(RETRY_MS, () => offerResume(lobby, interruptions, onNone));
    return;
  }
  const game = reply.data;
  // A server may also say so by a record without any of these.
  if (!game?.type && !game?.gameId && !game?.deskInfo) return onNone?.();
  // A link may lead him there before he answers.
  const isThere = () => !!game.gameId && CGameMgr.isShowing(game.gameId, game.type ?? GameKind.unknown);
  if (isThere()) return;
  const offerLater = () => interruptions.whenFree(() => offerResume(lobby, interruptions));
  const isOver = () => uicenter.hold >= Hold.place || isThere();
  const overtaken = { isOver, overCall: () => isThere() || offerLater() };
  if (isOver()) return offerLater();

  const exam = examOf(game);
  const kind = exam?.kind ?? game.type ?? GameKind.unknown;
  // He is asked again when the line was down as he said yes.
  const preloaded = (enter: () => void, hasEnded?: () => void) => () => {
    const askAgain = () => lobby.after(RETRY_MS, () => offerResume(lobby, interruptions, hasEnded));
    uicenter.showPreLoadUI(HallResLoad.getGameResType(kind), enter, askAgain);
  };
  if (exam) {
    const open = () => {
      const { kind, screen, data } = exam;
      // A game may have begun while the question stood.
      if (CGameMgr.checkFree()) uicenter.show(screen, UILayer.sceneTop, { data, group: GAME_GROUPS[kind] });
      else offerLater();
    };
    const isLevel = exam.screen === 'EatGame';
    CSystemMessageMgr.showrReconnectGame(exam.title, preloaded(open), { ...overtaken, isLevel });
    return;
  }

  const desk = deskOf(game);
  if (desk && (!game.gameId || kind === GameKind.sudoku)) CTableMgr.gameDeskInfo = desk;
  if (desk && !game.gameId) {
    const title = `${DGame.getGameKindDes(kind)}-${game.title ?? ''}`;
    CSystemMessageMgr.showrReconnectTable(
      title,
      preloaded(() => returnToDesk(kind, desk)),
      overtaken,
    );
  } else {
    // If it has ended by the time the line is back, it shows its result.
    const enter = () => enterOwnGame(game);
    CSystemMessageMgr.showrReconnectGame(gameTitle(game), preloaded(enter, enter), overtaken);
  }
}
