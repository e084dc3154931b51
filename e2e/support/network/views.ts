import { type GameRecord, GameState, type PlayerRecord, ServerColor } from '#protocol/game.ts';
import type { Device } from '../stage.ts';

/** What a player sees of a game, or should see. */
export interface View {
  /** Each piece, stone or digit with its place. */
  position: string[];
  /** The move number, or the scores. */
  counters: string[];
  canMove: boolean;
  /** In seconds, from the top of the screen down. */
  clocks: number[];
}

export interface Viewer {
  shown(player: Device): Promise<View>;
  /** `turn` is the side whose clock runs on the server. */
  expected(record: GameRecord, playerId: string, turn: ServerColor | undefined): View;
}

const inSeconds = (text: string) => text.split(':').reduce((total, part) => total * 60 + Number(part), 0);

/** In one look, so that the parts belong to one moment. */
async function look(player: Device, selectors: Record<'position' | 'counters' | 'clocks', string>): Promise<View> {
  const seen = await player.page.evaluate(({ position, counters, clocks }) => {
    const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
    return {
      position: all(position).flatMap(({ dataset: { piece, at, pending, name = '' }, textContent }) =>
        pending ? `unconfirmed@${pending}` : (at ?? name).split(' ').map((place) => `${piece ?? textContent}@${place}`),
      ),
      counters: all(counters).map(({ textContent }) => textContent ?? ''),
      canMove: all('[data-can-move="true"]').length > 0,
      clocks: all(clocks).map(({ textContent }) => textContent ?? ''),
    };
  }, selectors);
  const clocks = seen.clocks.filter((text) => text.includes(':')).map(inSeconds);
  return { ...seen, position: seen.position.sort(), clocks };
}

function topAndBottom({ pp = [] }: GameRecord, playerId: string): PlayerRecord[] {
  return pp.toSorted((a, b) => Number(a.id === playerId) - Number(b.id === playerId));
}

/** `piecesOf` names each piece of a record's text as "piece@point". */
export function boardViewer(piecesOf: (text: string) => string[]): Viewer {
  return {
    shown: (player) =>
      look(player, {
        position: '[data-at], [data-pending]',
        counters: '[data-name="label_current_hand"]',
        clocks: '[data-name^="box_player_"] [role="timer"] b',
      }),

    expected(record, playerId, turn) {
      const players = topAndBottom(record, playerId);
      return {
        position: piecesOf(record.b ?? '').sort(),
        counters: [`第${record.stp}手`],
        canMove: players.at(-1)?.c === turn,
        clocks: players.flatMap(({ t = 0, stl }) => (stl ? [t, stl] : [t])),
      };
    },
  };
}

/** The givens of a duel with the digits of both sides; 0 for a blank. */
export function duelDigits({
  b = '',
  sudokuGameInfoDTO: { bmoveList = '', wmoveList = '' } = {},
}: GameRecord): number[] {
  return Array.from(b, (given, cell) => Number(given) || Number(bmoveList[cell]) || Number(wmoveList[cell]) || 0);
}

export const duelViewer: Viewer = {
  shown: (player) =>
    look(player, {
      position: '[data-screen="SudokuGame"] [data-name^="cell_"]:has([data-name="num"])',
      counters: '[data-name="top_score"], [data-name="bottom_score"]',
      clocks: '[data-screen="SudokuGame"] [data-name="label_time"]',
    }),

  expected(record, playerId) {
    const { bscore, wscore } = record.sudokuGameInfoDTO ?? {};
    return {
      position: duelDigits(record)
        .flatMap((digit, cell) => (digit ? `${digit}@cell_${cell % 9}_${Math.floor(cell / 9)}` : []))
        .sort(),
      counters: topAndBottom(record, playerId).map(({ c }) => `${c === ServerColor.Black ? bscore : wscore}`),
      canMove: record.s === GameState.Playing,
      clocks: [record.surplusTime ?? 0],
    };
  },
};
