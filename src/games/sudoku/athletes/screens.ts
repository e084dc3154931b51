/*
 * Registers the four athlete screens by name on import and declares the data that each is opened
 * with, which types the calls to uicenter.show.
 */
import type { Athlete, DsportsmanApply, DsportsmanInfo } from '#protocol/athletes.ts';
import { registerScreens } from '#ui/registry.ts';
import { type AthleteAuthData, UIAthleteAuth } from './form.tsx';
import { UIAthleteAuthCheck, UIAthleteAuthEdit, UIAthleteAuthResult } from './pages.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * May be undefined because showAthlete opens the form without data.
     */
    AthleteAuth: AthleteAuthData | undefined;
    AthleteAuthResult: DsportsmanInfo;
    AthleteAuthCheck: DsportsmanApply;
    AthleteAuthEdit: Athlete;
  }
}

registerScreens({
  AthleteAuth: UIAthleteAuth,
  AthleteAuthResult: UIAthleteAuthResult,
  AthleteAuthCheck: UIAthleteAuthCheck,
  AthleteAuthEdit: UIAthleteAuthEdit,
});
