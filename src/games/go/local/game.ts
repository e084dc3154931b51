/*
 * Runs go on the phone against the native engine, which checks the player's stones and plays the
 * other side. The game is held twice: `moves` keeps each move with its board text and influence
 * map, while the base class keeps the text line. Both must grow together, so `add` records a move
 * and returns the text that the base class then plays. Boards and captures are derived from
 * `moves`, and the final count from the last map.
 */
import { computed } from '@preact/signals';
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import type { AiSettings } from '#play/kind-manager.ts';
import { LocalGame, type LocalRules, type Played } from '#play/local/game.ts';
import { localColor } from '#play/model/colors.ts';
import type { GameLine } from '#play/model/line.ts';
import { GameResult, resultFor } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { STONE_COLORS } from '#play/stones/board.tsx';
import { type CountingResult, DGameResultType, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FGoBoard } from '#rules/go/board.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { handicapBoard } from '#rules/go/handicap.ts';
import { GoColor } from '#rules/go/model.ts';
import { DEFAULT_SIZE, readGoMove } from '#rules/go/replay.ts';
import { isPass } from '#rules/sgf/plays.ts';
import { NO_POINT } from '#rules/stones/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoDataMgr } from '../labels.ts';
import { goNotation, lineAfter, passOf, readGoLine } from '../line.ts';
import type { BoardEvents } from '../online/controller.ts';
import { type EngineMove, NativeEngine } from './engine.ts';
import { boardAfterMove, readBoard, readSteps, writeSteps } from './steps.ts';

const COUNTING_FROM = 10;
const DEFAULT_CFG: AiSettings = { boardsize: DEFAULT_SIZE, komi: 7.5, color: GoColor.BLACK, handicap: 0, level: 3 };

interface SavedGame {
  cfg: AiSettings;
  record: string;
  sgf: string;
}

const RULES: LocalRules = {
  kind: GameKind.go,
  colors: STONE_COLORS,
  moveSound: Sounds.piece.go_move,
  computerName: GoDataMgr.getAINickName(),
  levelNames: {},
  pauseMs: { player: 0, computer: 0 },
  savesEveryMove: true,
  read: (text) => readGoLine(text),
  // A string in place of a line is a refusal, and `played` hands it on as it is.
  play: (line, cmd) => goNotation.play(line, { cmd, s: line.moves.length + 1 }) ?? '当前位置无法落子！',
};

/** A game without the server, against the phone's own engine. It has no opponent in a browser. */
export class FGameGoLocal extends LocalGame {
  readonly boardEvents = new Emitter<BoardEvents & { influenceHidden: [] }>();
  /**
   * Not observable: `startBoard` notices a new configuration only because `start` replaces the
   * engine as well, and it does so after setting this.
   */
  cfg = DEFAULT_CFG;
  /** The figures of the map that was last shown. */
  territoryData: CountingResult | undefined;
  @observable private engine = new NativeEngine(DEFAULT_CFG);
  @observable private moves: readonly EngineMove[] = [];
  private readonly startBoard = computed(() => {
    const { boardsize, handicap } = this.cfg;
    return readBoard(this.engine.startBoard, FGoBoard.fromDimensions(boardsize)) ?? handicapBoard(boardsize, handicap);
  });
  /** The engine's board after each move. */
  private readonly boards = computed(() => {
    // Each board is built on the one before, because captures are found by comparing the two and
    // add up over the game. Index 0 is the board after move 1.
    let board = this.startBoard.value;
    return this.moves.map((move) => (board = boardAfterMove(board, move)));
  });
  /** The result text of a game that was counted. */
  private counted: string | undefined;

  constructor() {
    super(RULES);
    this.events.on('moved', this, (effect) => {
      if (effect === 'capture') audio.playPiece(Sounds.tip.go_eat);
      // `moves` already holds the move that is announced here. The length is checked because
      // `slice(-2)` of a single pass would satisfy `every` and end the game after one move.
      if (this.moves.length > 1 && this.moves.slice(-2).every(isPass)) this.finalScore();
    });
  }

  override get levelName(): string {
    return GoDataMgr.getDiffcultShowContent(this.level);
  }

  /** The header counts the move that is to come. */
  override get step(): number {
    return super.step + 1;
  }

  /** The engine's last map. */
  get currentInfluence(): string {
    return this.moves.at(-1)?.influence ?? '';
  }

  get resultDesc(): string {
    // Only `finalScore` sets `counted`, so a loss without it did not come from a count and gets
    // the resignation text.
    if (this.result === GameResult.LOSS && !this.counted) return GoDataMgr.getGiveUpResultDesc(this.cfg.color);
    return GoDataMgr.getResultDesc(DGameResultType.Normal, this.counted ?? '0');
  }

  boardAfter(moveCount: number): FGoBoard {
    // For 0 the index is -1, which finds nothing and gives the start board.
    return this.boards.value[moveCount - 1] ?? this.startBoard.value;
  }

  getColorName(color: ServerColor): string {
    return color === this.playerColor ? DUser.nickName : this.rules.computerName;
  }

  /** An unfinished game goes before the rule. */
  override start({ boardsize, komi, color, handicap, level }: RoomRule): void {
    const saved = DCache.getLocalDataByJson<SavedGame>(UserCacheType.goLocalData);
    this.cfg = saved?.cfg ?? {
      boardsize: boardsize ?? DEFAULT_CFG.boardsize,
      komi: komi ?? DEFAULT_CFG.komi,
      color: color ?? DEFAULT_CFG.color,
      handicap: handicap ?? DEFAULT_CFG.handicap,
      level: level ?? DEFAULT_CFG.level,
    };
    const { cfg } = this;
    this.engine = new NativeEngine(cfg);
    this.moves = readSteps(saved?.record ?? '');
    // A count left from the game before would turn a resignation in this one into a counted
    // result.
    this.counted = undefined;
    const empty = readGoLine('', { bs: cfg.boardsize, ha: cfg.handicap, km: cfg.komi });
    // The line is replayed from `moves` and not read from the saved `sgf`, so the two start out in
    // step.
    super.start({ ...cfg, pgn: this.moves.reduce(lineAfter, empty).text });
    // Should it fail to start, the first move asks again and tells the player.
    this.engine.follow(this.moves).catch(() => undefined);
  }

  override restart(): void {
    this.start(this.cfg);
  }

  /** The engine is the referee, so a stone lands only with its answer. */
  override playerMove(cmd: string): boolean {
    const play = readGoMove(cmd, this.cfg.boardsize);
    if (!this.canPlay || !play) return false;
    // True goes back before the engine has answered, so this lock is what stops a second stone or
    // a pass in the meantime. A failed start and a refused stone both become undefined, which
    // unlocks the board with a message and leaves `moves` as it was.
    this.canPlay = false;
    const answer = this.engine.follow(this.moves).then(() => this.engine.play(play));
    void this.own(answer.catch(() => undefined)).then((move) => {
      this.canPlay = true;
      if (move) return super.playerMove(this.add(move));
      return uicenter.createWaitBox('当前位置无法落子！');
    });
    return true;
  }

  reqPass(): void {
    if (!this.canPlay) return;
    this.add(this.passAtTurn());
    super.playerMove(passOf(this.line));
  }

  checkCanCounting(): boolean {
    return this.canPlay && this.moves.length >= COUNTING_FROM;
  }

  /** The next position takes it off the board. */
  reqInfluence(): void {
    this.reqInfluenceByCustom(this.currentInfluence);
  }

  /** For the map of an earlier move. There is none before the first. */
  reqInfluenceByCustom(influence: string): void {
    if (!influence) return;
    this.territoryData = this.count(influence);
    this.boardEvents.event('estimated', FGoBoard.stringToBoard(influence, this.cfg.boardsize));
  }

  reqHideInfluence(): void {
    this.boardEvents.event('influenceHidden');
  }

  count(influence = this.currentInfluence): CountingResult {
    const owners = [...influence].map(Number);
    const b = owners.filter((owner) => owner === GoColor.BLACK).length;
    const w = owners.filter((owner) => owner === GoColor.WHITE).length;
    // Each point of the map is one digit, and points of neither colour count for nobody. Black 44,
    // White 37 and a komi of 7.5 give (44 - 37 - 7.5) / 2 = -0.25, so 'W+0.25'. A margin of 0
    // gives '0'.
    const margin = (b - w - this.cfg.komi) / 2;
    return { b, w, r: margin ? `${margin > 0 ? 'B' : 'W'}+${Math.abs(margin)}` : '0' };
  }

  /** The stones that each side has lost. */
  getCurrentKick(): { black: number; white: number } {
    const { black, white } = this.boardAfter(this.moves.length).captures;
    return { black: white, white: black };
  }

  finalScore(): void {
    const { r } = this.count();
    // For '0' this says White, but the draw is chosen below without looking at it.
    const winner = r.startsWith('B') ? ServerColor.Black : ServerColor.White;
    // Set before the game is ended, so that `resultDesc` has the figure when the result is shown.
    this.counted = r;
    this.overGame(resultFor(this.playerColor, r === '0' ? 'draw' : winner));
  }

  protected async think(line: GameLine): Promise<string> {
    await this.own(this.engine.follow(this.moves));
    const move = await this.own(this.engine.aiPlay(localColor(STONE_COLORS, line.turn)));
    // No move from the engine is played as a pass, recorded like any other so that two in a row
    // end the game.
    const cmd = this.add(move ?? this.passAtTurn());
    if (!move) uicenter.createWaitBox('对方此回合选择停一手');
    return cmd;
  }

  protected override played(cmd: string): Played | string {
    const played = super.played(cmd);
    // Captures add up over the game, so a larger sum than one move earlier means that this move
    // took stones. The move is already in `moves` by now.
    const taken = (moveCount: number) => {
      const { black, white } = this.boardAfter(moveCount).captures;
      return black + white;
    };
    const { length } = this.moves;
    if (typeof played === 'string') return played;
    return { ...played, effect: taken(length) > taken(length - 1) ? 'capture' : undefined };
  }

  /** The screen answers a resignation or a draw with the result, whoever's turn it is. */
  protected override mayConcede(): boolean {
    return true;
  }

  protected override savedGame(): SavedGame {
    return { cfg: this.cfg, record: writeSteps(this.startBoard.value, this.moves), sgf: this.line.text };
  }

  private passAtTurn(): EngineMove {
    // The last map is carried over, because after two passes `finalScore` counts the map of the
    // last move. The board after a pass is worked out by our own rules.
    return {
      pt: NO_POINT,
      color: localColor(STONE_COLORS, this.line.turn),
      board: '',
      influence: this.currentInfluence,
    };
  }

  /** Records the move, and gives its text for the line. */
  private add(move: EngineMove): string {
    // A new array and not a push, so that `boards` is computed again.
    this.moves = [...this.moves, move];
    if (isPass(move)) uicenter.createWaitBox('停一手');
    return encodeGoMove(move.color, move.pt, this.cfg.boardsize);
  }
}
