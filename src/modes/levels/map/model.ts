import type { PassType, PlayableKind } from '#protocol/kinds.ts';
import type {
  DEndgameLevel,
  DEndgameLevelPointInfo,
  DEndgamePlayerInfo,
  DEndgameType,
} from '#protocol/replies/levels.ts';
import type { ScreenName } from '#ui/registry.ts';
import type { Screen } from '#ui/screen.ts';

/** Places are measured on a page of this width, which is stretched to the stage's. */
export const PAGE_WIDTH = 750;

export type MapScreen = Screen<unknown>;

/** The lower left corner of a cell on its page. */
export interface DEndgameComPos {
  readonly left: number;
  readonly bottom: number;
}

export const placesOf = (pairs: readonly (readonly [left: number, bottom: number])[]): DEndgameComPos[] =>
  pairs.map(([left, bottom]) => ({ left, bottom }));

/** An open level that has been tapped. */
export interface ChosenLevel {
  /** The chapter's code. */
  code: string;
  level: number;
  allNum: number;
  isCurrent: boolean;
  pointInfo: DEndgameLevelPointInfo | undefined;
}

/** A game's level cell. */
export interface LevelCell {
  /** Of the box that a place is the corner of. */
  readonly width: number;
  readonly look: 'stone' | 'tile' | 'flag';
  /** Of the players on a level: the first three, all unless there are more than three, or none. */
  readonly heads: 'firstThree' | 'upToThree' | 'none';
  /** The current level glows. */
  readonly glow: boolean;
  /** A level that is still to come shows its caption too, instead of a lock. */
  readonly namesComing: boolean;
  caption(level: number): string;
  open(chosen: ChosenLevel, map: MapScreen): unknown;
}

/** What a hall tells a map. The game's kind chooses the scenery. */
export interface DEndgameComData {
  readonly type: PlayableKind;
  /** The height of a page. */
  readonly bigPointBgH: number;
  /** A place for each level of a page, from the lowest. */
  readonly levelPosArr: readonly DEndgameComPos[];
  readonly itemRender: LevelCell;
  /** Set where a page is given its own levels only. */
  readonly totalCount?: number;
  /** What the back button does instead of closing the map. */
  readonly backCallFun?: (map: MapScreen) => unknown;
  readonly rankCallFun?: () => unknown;
  /** The level list closes this screen when it refreshes. */
  readonly closeSceneName?: ScreenName;
}

/** One drawn page. */
export interface DEndgameArrInfo {
  code: string;
  /** The page's index, from 0. */
  pass: number;
  /** The current level; 0 opens them all. */
  nowNum: number;
  arrPointInfo: readonly DEndgameLevelPointInfo[];
  playerList: readonly DEndgamePlayerInfo[];
}

export interface MapData {
  endGameLevel: DEndgameLevel;
  typeData: DEndgameType;
  sceneData: DEndgameComData;
}

export interface EndlessMapData extends MapData {
  passType: PassType;
}
