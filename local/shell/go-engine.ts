/*
 * Keeps one go game and answers text commands on it, each answer being the command's name, a bar
 * and a payload. Starting, loading and undoing put a new GoGame in place, while plays by either
 * side move the current one on. Komi and level are set by start and carry over to later commands,
 * also after a load.
 */
import { chooseGoMove } from '#rules/go/engine/opponent.ts';
import { countArea, estimate, resultText } from '#rules/go/engine/score.ts';
import { GoGame } from '#rules/go/game.ts';
import { GoColor } from '#rules/go/model.ts';
import { DEFAULT_SIZE, type GoPlay, readGoRecord } from '#rules/go/replay.ts';
import type { ThinkEnv } from '#rules/opponent.ts';
import { isPass } from '#rules/sgf/plays.ts';
import { NO_POINT, signToColor } from '#rules/stones/model.ts';
import { files } from './files.ts';

type Arguments = Readonly<Record<string, unknown>>;

/**
 * Anything that is not White's value, including nothing at all, counts as Black.
 */
const colorOf = (value: unknown) => (value === GoColor.WHITE ? GoColor.WHITE : GoColor.BLACK);

/** The phone's go engine. It keeps its own position, and answers a refused request with nothing after the name. */
export class GoEngine {
  private game: GoGame | undefined;
  private komi = 0;
  private level = 1;

  constructor(private readonly env: ThinkEnv = { random: Math.random, now: () => performance.now() }) {}

  answer({ command, data }: Arguments): string {
    // Arguments come as JSON text or as an object. Empty text is read as an empty object, and
    // missing data is spread into one below.
    const args = typeof data === 'string' ? JSON.parse(data || '{}') : data;
    return `${command}|${this.run(String(command), { ...args }) ?? ''}`;
  }

  private run(command: string, args: Arguments): string | undefined {
    const { game } = this;
    if (command === 'start') return this.start(args);
    if (command === 'writeSgf') return String(files.write(String(args.pathName), String(args.sgf)));
    if (command === 'loadSgf') return this.load(args);
    // The commands above work without a game; those below need one, so the order of these checks
    // matters.
    if (!game) return undefined;
    if (command === 'aiPlay') return this.think(game, colorOf(args.color));
    // Nothing is taken off the board: a new game is built from all plays but the last. With no
    // plays the slice stays empty and the position is the same.
    if (command === 'undoLastMove') return this.begin(new GoGame(game.size, game.handicap, game.plays.slice(0, -1)));
    if (command === 'endGame') return resultText(countArea(game.board, game.toMove), this.komi);
    const play = { pt: { x: Number(args.x), y: Number(args.y) }, color: colorOf(args.color) };
    return command === 'play' ? this.play(game, play) : undefined;
  }

  private start({ boardsize = DEFAULT_SIZE, handicap = 0, komi = 0, level = 1 }: Arguments): string {
    this.komi = Number(komi);
    this.level = Number(level);
    return this.begin(new GoGame(Number(boardsize), Number(handicap)));
  }

  private load({ pathName, boardsize }: Arguments): string | undefined {
    const text = files.readText(String(pathName), 'utf8');
    // A missing or empty file is refused before begin, so the current game stays.
    if (!text) return undefined;
    const { size, handicap, plays } = readGoRecord(text, { size: Number(boardsize) });
    return this.begin(new GoGame(size, handicap, plays));
  }

  private begin(game: GoGame): string {
    this.game = game;
    return game.board.boardToString();
  }

  /** The app does not report a pass: it shows in a side being asked to move twice. */
  private think(game: GoGame, color: GoColor): string | undefined {
    // If Black is asked for while White is to move, White's pass is entered first; otherwise the
    // turn would be wrong for the stone that follows.
    if (game.toMove !== color) game.play({ pt: NO_POINT, color: game.toMove });
    // Built after that pass, so the last play the chooser sees is the pass itself.
    const question = { board: game.board, color, komi: this.komi, level: this.level, last: game.plays.at(-1)?.pt };
    return this.play(game, { pt: chooseGoMove(question, this.env), color });
  }

  /** The app counts by the influence map, so after a pass, which may end the game, the map is an exact count. */
  private play(game: GoGame, play: GoPlay): string | undefined {
    // Checked before the game is touched, so a refused play leaves the position as it was.
    if (!game.allows(play)) return undefined;
    game.play(play);
    const { owners } = (isPass(play) ? countArea : estimate)(game.board, game.toMove);
    // The payload is x, y, the board and the owner map, parted by commas, the map having one
    // colour digit for each point. A pass reads -1,-1.
    return [play.pt.x, play.pt.y, game.board.boardToString(), owners.map(signToColor).join('')].join();
  }
}
