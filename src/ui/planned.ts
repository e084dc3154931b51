import type { GameKind } from '#protocol/kinds.ts';

// Names that are opened from somewhere but have no class: showing one says "敬请期待".
declare module '#ui/registry.ts' {
  interface Screens {
    /** A coupon opens it on that coupon's scene and game. */
    EducationHall: { type: number; gameType?: GameKind } | undefined;
  }
}
