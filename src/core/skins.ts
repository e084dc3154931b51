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

const SHELL: Material = { face: ['#ffffff', '#d9d6cc'], edge: '#8f8b80', ink: '#22302f' };
const OBSIDIAN: Material = { face: ['#565c5e', '#0d1011'], edge: '#050607', ink: '#fffdf8' };
const WHITE_JADE: Material = { face: ['#fffef2', '#d5e4c8'], edge: '#7f9a78', ink: '#1f4a3a' };
const GREEN_JADE: Material = { face: ['#3f9478', '#0c3a2d'], edge: '#082a20', ink: '#f0d89f' };
const IVORY: Material = { face: ['#fffaf0', '#ead9b5'], edge: '#4a3826', ink: '#4a3826' };
const EBONY: Material = { face: ['#454b55', '#1a1e26'], edge: '#0b0d12', ink: '#e9dcc0' };
const BOXWOOD: Material = { face: ['#fdf0d2', '#e8c88f'], edge: '#a87a44', ink: '#22302f' };

const STONES = [
  { name: '云子', light: SHELL, dark: OBSIDIAN },
  { name: '碧玉', light: WHITE_JADE, dark: GREEN_JADE },
] as const;

/** In the order of the style numbers: "style0", "style1". */
type Styles<Skin> = readonly [Skin, ...Skin[]];

const SKINS = {
  [GameKind.go]: { boards: [WOOD, CELADON], pieces: STONES },
  [GameKind.gobang]: { boards: [WOOD, CELADON], pieces: STONES },
  [GameKind.checkers]: { boards: [WOOD, CELADON], pieces: STONES },
  [GameKind.sudoku]: { boards: [PAPER, BAMBOO, MIST, BLOSSOM], pieces: STONES },
  [GameKind.chess]: {
    boards: [WOOD, SLATE],
    pieces: [{ name: '乌木', light: IVORY, dark: EBONY }, STONES[1]],
  },
  [GameKind.cchess]: {
    boards: [WOOD, CELADON],
    pieces: [
      { name: '黄杨', light: { ...BOXWOOD, ink: '#b5301f' }, dark: BOXWOOD },
      {
        name: '漆金',
        light: { face: ['#c4412c', '#821c10'], edge: '#5c130a', ink: '#ffeec2' },
        dark: { ...EBONY, ink: '#f0d89f' },
      },
    ],
  },
} as const satisfies Record<PlayableKind, { boards: Styles<BoardSkin>; pieces: Styles<PieceSkin> }>;

/** Every game has these; sudoku has two boards more. */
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
