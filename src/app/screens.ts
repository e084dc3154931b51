/*
 * Makes the start-up screens known to `uicenter` under the names that other code shows them by.
 * The declaration types the data for each name and the call below supplies its class, so a new
 * screen needs an entry in both. main.ts imports this module just for that effect.
 */
import type { Advertisement } from '#core/user.ts';
import { registerScreens } from '#ui/registry.ts';
import { type AgreementData, UIAgreement } from './splash/agreement.tsx';
import { UILoadScene } from './splash/load-scene.tsx';
import { UIOpenAdvertising } from './splash/open-advertising.tsx';
import { UISplashScreen } from './splash/splash.tsx';
import { type DownloadData, UIDownloadProgress } from './update/download-progress.tsx';
import { UIUpdateVsersion, type UpdateData } from './update/update-version.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * `undefined` marks a screen that is shown without data.
     */
    SplashScreen: undefined;
    Agreement: AgreementData;
    OpenAdvertising: Advertisement;
    LoadScene: undefined;
    UpdateVersion: UpdateData;
    DownloadProgress: DownloadData;
  }
}

registerScreens({
  SplashScreen: UISplashScreen,
  Agreement: UIAgreement,
  OpenAdvertising: UIOpenAdvertising,
  LoadScene: UILoadScene,
  UpdateVersion: UIUpdateVsersion,
  DownloadProgress: UIDownloadProgress,
});
