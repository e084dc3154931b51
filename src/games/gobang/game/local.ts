import { Logger } from '#core/log/log.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { LocalGame, type LocalRules } from '#play/local/game.ts';
import { localColor, svrColor } from '#play/model/colors.ts';
import { continues, type GameLine } from '#play/model/line.ts';
import type { Outcome } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { createGobangOpponent } from '#play/opponents.ts';
import { STONE_COLORS } from '#play/stones/board.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import {
  FoulVerdict,
  GOBANG_SIZE,
  GobangColor,
  type GobangMove,
  GobangResult,
  GobangRule,
} from '#rules/gobang/model.ts';
import { type Ending, endingOf, isOccupied, OCCUPIED, readGobangMove } from '#rules/gobang/play.ts';
import { saveEndGame } from '#rules/gobang/record.ts';
import { isPass, stonesToSgf } from '#rules/sgf/plays.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { NO_POINT } from '#rules/stones/model.ts';
import { lineAfter, playsOfLine, readGobangLine, ruleOfLine, stonesOfLine } from '../line.ts';

const REPLY_MS = 1000;

export const LEVELS = { junior: 2, middle: 4, high: 6 };

const LEVEL_NAMES: Readonly<Record<number, string>> = {
  [LEVELS.junior]: '简单',
  [LEVELS.middle]: '普通',
  [LEVELS.high]: '困难',
};

/** The wording of a game against the computer. */
export const GoBangDataMgr = {
  getAINickName: () => '枰澜五子棋',
  getDiffcultShowContent: (level: number): string => LEVEL_NAMES[level] ?? '',
  getAITitle: (level: number): string => `人机对弈 ${GoBangDataMgr.getDiffcultShowContent(level)}`,

  /** Both speak of the same side. */
  getResultDesc(result: GobangResult, color: GobangColor): string {
    if (result === GobangResult.peace) return '和棋';
    if (result === GobangResult.Invalid || color === GobangColor.EMPTY) return '';
    return (result === GobangResult.win) === (color === GobangColor.WHITE) ? '白胜' : '黑胜';
  },

  getGiveUpResultDesc: (loser: GobangColor): string => (loser === GobangColor.BLACK ? '白胜' : '黑胜'),
};

const outcomeOf = ({ winner }: Ending): Outcome => svrColor(STONE_COLORS, winner) ?? 'draw';

export const gobangLocalRules: LocalRules = {
  kind: GameKind.gobang,
  colors: STONE_COLORS,
  moveSound: Sounds.piece.go_move,
  computerName: GoBangDataMgr.getAINickName(),
  levelNames: LEVEL_NAMES,
  pauseMs: { player: 0, computer: 0 },
  savesEveryMove: true,
  read: (text) => readGobangLine(text),

  outcomeOf(line) {
    const stones = stonesOfLine(line);
    const last = line.moves.length > 0 ? stones.pop() : undefined;
    const ending = last && endingOf(stones, last, ruleOfLine(line));
    return ending && outcomeOf(ending);
  },

  play(before, cmd) {
    const stone = readGobangMove(cmd);
    const stones = stonesOfLine(before);
    if (!stone || isOccupied(stones, stone)) return OCCUPIED;
    const line = lineAfter(before, stone);
    const ending = endingOf(stones, stone, ruleOfLine(before));
    if (!ending) return { line, notice: isPass(stone) ? '玩家选择停一手' : undefined };
    const notice = ending.reason in FoulVerdict ? '禁手' : undefined;
    return { line, notice, outcome: outcomeOf(ending) };
  },
};

export interface GobangPuzzle {
  sgf: string;
  /** The player's colour. He makes the odd moves, whatever it is. */
  color: GobangColor;
  level: number;
  gobangRule?: GobangRule;
  /** An earlier `gameEndGameSgf` to go on from. A text that does not continue `sgf` counts as none. */
  progress?: string;
}

interface SavedGame {
  cfg: Pick<RoomRule, 'boardsize' | 'level' | 'color'>;
  sgf: string;
}

export class FGoBangLocal extends LocalGame {
  private readonly opponent = createGobangOpponent();
  /** How many moves the puzzle's own record holds. */
  private givenMoves = 0;

  constructor() {
    super(gobangLocalRules);
  }

  get localGoData(): SavedGame | undefined {
    return DCache.getLocalDataByJson<SavedGame>(UserCacheType.gobangLocalData);
  }

  get lastMove(): GobangMove | undefined {
    return new FSgf(this.line.text).analysisGame();
  }

  /** A puzzle's progress: its set-up stones and the moves. */
  get gameEndGameSgf(): string {
    return saveEndGame(new FSgf(this.line.text), this.lastMove);
  }

  /** The moves played, to be appended to the puzzle's own record less its final ")". */
  get gameEndGameWholeSgf(): string {
    return `${stonesToSgf(playsOfLine(this.line).slice(this.givenMoves))})`;
  }

  /** An unfinished game goes first, with its own colour and level. */
  override start(rule: RoomRule): void {
    const saved = this.localGoData;
    if (saved) this.begin({ ...saved.cfg, pgn: saved.sgf }, false);
    else super.start(rule);
  }

  startFromRecord({ sgf, color, level, gobangRule = GobangRule.public, progress }: GobangPuzzle): void {
    const read = (text: string) => readGobangLine(text, { rule: gobangRule, first: color });
    const [given, saved] = [read(sgf), read(progress ?? sgf)];
    this.givenMoves = given.moves.length;
    this.initRobot({ level, color, pgn: (continues(saved, given) ? saved : given).text });
  }

  reqPass(): void {
    this.playerMove(encodeGobangMove(localColor(STONE_COLORS, this.playerColor), NO_POINT));
  }

  override stop(): void {
    super.stop();
    this.opponent.dispose();
  }

  protected override mayConcede(): boolean {
    return true;
  }

  /** The search runs during the pause, not after it. */
  protected async think(line: GameLine): Promise<string | undefined> {
    const color = localColor(STONE_COLORS, line.turn);
    const question = { stones: stonesOfLine(line), color, level: this.level, rule: ruleOfLine(line) };
    const [point] = await Promise.all([this.opponent.ask(question), this.delay(REPLY_MS)]);
    if (!point) Logger.info('GobangLocalGame', '没有可以落得子');
    return point && encodeGobangMove(color, point);
  }

  protected override savedGame(): SavedGame {
    const cfg = { boardsize: GOBANG_SIZE, level: this.level, color: localColor(STONE_COLORS, this.playerColor) };
    return { cfg, sgf: this.line.text };
  }
}
