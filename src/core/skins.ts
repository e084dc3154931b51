import { GameKind, isPlayableKind, type PlayableKind } from '#protocol/kinds.ts';
import { GAMES } from './games.ts';
import { DUser } from './user.ts';

/** From the lit corner to the shaded one. */
export type Gradient = readonly [from: string, to: string];

export interface BoardSkin {
  name: string;
  /** The playing surface, and the rim around it. */
  surface: Gradient;
  frame: string;
  line: string;
  /** The outermost lines of a stone board, where they differ from the others. */
  outline?: string;
  /** Chequered squares; sudoku's plain and tinted cells. */
  light: string;
  dark: string;
  /** Coordinates, the river, sudoku's given digits. */
  text: string;
  /** Selection, last move, sudoku's entered digits. */
  mark: string;
  /** Behind the whole game screen; light text reads on it. */
  backdrop: Gradient;
}

export interface Material {
  face: Gradient;
  edge: string;
  /** Characters, crowns, move numbers. */
  ink: string;
}

export interface PieceSkin {
  name: string;
  /** White, or red in Chinese chess. */
  light: Material;
  dark: Material;
}

const TEAL: Gradient = ['#0f3d40', '#17585a'];
const NIGHT: Gradient = ['#1b2440', '#31416b'];

const WOOD: BoardSkin = {
  name: '榧木',
  surface: ['#efd29c', '#dcb06e'],
  frame: '#86562c',
  line: '#6b4420',
  light: '#f1dcb0',
  dark: '#b07f4a',
  text: '#6b4420',
  mark: '#17696b',
  backdrop: TEAL,
};
const CELADON: BoardSkin = {
  name: '青瓷',
  surface: ['#dcebdd', '#b0d0bd'],
  frame: '#35705a',
  line: '#2c5a4a',
  light: '#edf3e2',
  dark: '#6f9f87',
  text: '#2c5a4a',
  mark: '#b5301f',
  backdrop: NIGHT,
};
const SLATE: BoardSkin = {
  name: '黛蓝',
  surface: ['#e3e8f2', '#c3cde2'],
  frame: '#3f517d',
  line: '#33426a',
  light: '#e9edf5',
  dark: '#8294bd',
  text: '#33426a',
  mark: '#b5301f',
  backdrop: NIGHT,
};
const PAPER: BoardSkin = {
  name: '宣纸',
  surface: ['#fffdf8', '#f6f0e3'],
  frame: '#1d6478',
  line: '#9db4b8',
  light: '#fffdf8',
  dark: '#e4efee',
  text: '#22302f',
  mark: '#17696b',
  backdrop: TEAL,
};
const BAMBOO: BoardSkin = {
  name: '竹简',
  surface: ['#f8edcb', '#ecdba8'],
  frame: '#6b4420',
  line: '#bfa36a',
  light: '#faf1d4',
  dark: '#ecdcab',
  text: '#4a2f14',
  mark: '#a52a1a',
  backdrop: ['#33261a', '#5b4127'],
};
const MIST: BoardSkin = {
  name: '晴岚',
  surface: ['#f7f9fd', '#e3e8f2'],
  frame: '#3f517d',
  line: '#a9b5d1',
  light: '#f9fbff',
  dark: '#e0e7f5',
  text: '#1b2440',
  mark: '#3f517d',
  backdrop: NIGHT,
};
const BLOSSOM: BoardSkin = {
  name: '桃笺',
  surface: ['#fff8f5', '#f8e4de'],
  frame: '#7d3440',
  line: '#d6aaa8',
  light: '#fff9f6',
  dark: '#f8e3df',
  text: '#3a2226',
  mark: '#8a3b52',
  backdrop: ['#3a1a22', '#66303a'],
};

const ROSEWOOD: BoardSkin = {
  ...WOOD,
  name: '花梨',
  surface: ['#f0c4a0', '#dd9f76'],
  frame: '#6e2a1a',
  line: '#5c2414',
  text: '#5c2414',
  backdrop: BLOSSOM.backdrop,
};

/** Sudoku's papers are too pale for chequered squares. */
const CHERRY: BoardSkin = { ...BLOSSOM, line: '#7d3440', text: '#7d3440', light: '#fbe9e2', dark: '#c98586' };
const OLIVE: BoardSkin = { ...BAMBOO, line: '#55501f', light: '#f3ebc6', dark: '#a39c52' };

const STONE_LINE = '#996034';

/** The boards of go and gobang, by style number. */
const STONE_BOARDS = {
  0: { ...WOOD, line: STONE_LINE },
  1: { ...CELADON, line: STONE_LINE },
  2: { ...BAMBOO, line: STONE_LINE },
  11: { ...SLATE, line: '#43506b', text: '#43506b' },
  12: { ...BLOSSOM, line: '#90623c', text: '#90623c' },
  13: { ...WOOD, name: '金笺', surface: ['#fffbe8', '#fcf0c4'], frame: '#a87a24', line: STONE_LINE, text: STONE_LINE },
} satisfies Styles<BoardSkin>;
const SILK: BoardSkin = { ...PAPER, name: '素绢', line: '#bcb49f', outline: STONE_LINE, text: STONE_LINE };

const SHELL: Material = { face: ['#ffffff', '#d9d6cc'], edge: '#8f8b80', ink: '#22302f' };
const OBSIDIAN: Material = { face: ['#565c5e', '#0d1011'], edge: '#050607', ink: '#fffdf8' };
const WHITE_JADE: Material = { face: ['#fffef2', '#d5e4c8'], edge: '#7f9a78', ink: '#1f4a3a' };
const GREEN_JADE: Material = { face: ['#3f9478', '#0c3a2d'], edge: '#082a20', ink: '#f0d89f' };
const IVORY: Material = { face: ['#fffaf0', '#ead9b5'], edge: '#4a3826', ink: '#4a3826' };
const EBONY: Material = { face: ['#454b55', '#1a1e26'], edge: '#0b0d12', ink: '#e9dcc0' };
const BOXWOOD: Material = { face: ['#fdf0d2', '#e8c88f'], edge: '#a87a44', ink: '#22302f' };
const AMBER: Material = { face: ['#fff6dc', '#efc878'], edge: '#a87a24', ink: '#5c2414' };
const AGATE: Material = { face: ['#b5483a', '#4d120c'], edge: '#330a06', ink: '#ffeec2' };

const STONES = [
  { name: '云子', light: SHELL, dark: OBSIDIAN },
  { name: '碧玉', light: WHITE_JADE, dark: GREEN_JADE },
  { name: '玛瑙', light: AMBER, dark: AGATE },
] as const;

/** By the number of the style: "style0", "style1". */
type Styles<Skin> = { readonly 0: Skin; readonly [style: number]: Skin };

const SKINS = {
  [GameKind.go]: { boards: { ...STONE_BOARDS, 14: SILK }, pieces: STONES },
  [GameKind.gobang]: { boards: STONE_BOARDS, pieces: STONES },
  [GameKind.checkers]: { boards: [WOOD, CELADON, SLATE, CHERRY], pieces: STONES },
  [GameKind.sudoku]: { boards: [PAPER, BAMBOO, MIST, BLOSSOM], pieces: STONES },
  [GameKind.chess]: {
    boards: [WOOD, SLATE, CELADON, OLIVE],
    pieces: [{ name: '乌木', light: IVORY, dark: EBONY }, STONES[1], STONES[2]],
  },
  [GameKind.cchess]: {
    boards: { 0: WOOD, 1: CELADON, 2: SLATE, 3: ROSEWOOD },
    pieces: [
      { name: '黄杨', light: { ...BOXWOOD, ink: '#b5301f' }, dark: BOXWOOD },
      {
        name: '漆金',
        light: { face: ['#c4412c', '#821c10'], edge: '#5c130a', ink: '#ffeec2' },
        dark: { ...EBONY, ink: '#f0d89f' },
      },
      { name: '碧玉', light: { ...WHITE_JADE, ink: '#b5301f' }, dark: GREEN_JADE },
    ],
  },
} as const satisfies Record<PlayableKind, { boards: Styles<BoardSkin>; pieces: Styles<PieceSkin> }>;

/** Every game has these; some have more boards. */
export const SKIN_STYLES = ['style0', 'style1'] as const;

/** A style that this version does not know looks like the first. */
function pick<Skin>(styles: Styles<Skin>, style = ''): Skin {
  return styles[Number(/\d+$/.exec(style))] ?? styles[0];
}

/** Colours and materials that the boards draw with. Without a style they are the player's own. */
export const CSkinMgr = {
  getBoardStyle(kind: GameKind): string | undefined {
    return isPlayableKind(kind) ? DUser[GAMES[kind].boardField] : undefined;
  },

  getPieceStyle(kind: GameKind): string | undefined {
    return isPlayableKind(kind) ? DUser[GAMES[kind].piecesField] : undefined;
  },

  getBoardStyleSkin(kind: PlayableKind, style?: string): BoardSkin {
    return pick<BoardSkin>(SKINS[kind].boards, style ?? CSkinMgr.getBoardStyle(kind));
  },

  /** Sudoku has no pieces: its cells follow the board's skin. */
  getPieceStyleSkin(kind: PlayableKind, style?: string): PieceSkin {
    return pick<PieceSkin>(SKINS[kind].pieces, style ?? CSkinMgr.getPieceStyle(kind));
  },

  /** A CSS background that fills a game screen of any shape. */
  getGameBgStyleSkin(kind: PlayableKind, style?: string): string {
    return `linear-gradient(${CSkinMgr.getBoardStyleSkin(kind, style).backdrop.join(', ')})`;
  },
};
