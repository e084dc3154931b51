/*
 * Registers the ranking and certificate screens by name and declares the data each one takes.
 */
import { registerScreens } from '#ui/registry.ts';
import { UINumberRankCertificate } from './certificate.tsx';
import { UINumberRank } from './number-rank.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UINumberRank: undefined;
    UINumberRankCertificate: string;
  }
}

// The names here must match the declared keys, since `uicenter.show` is called with them as
// strings.
registerScreens({ UINumberRank, UINumberRankCertificate });
