/*
 * Asks the server for the newest version and either opens the update dialog or lets the splash go
 * on.
 */
import { DVersion } from '#core/config/build.ts';
import { DNetCfg } from '#core/config/config.ts';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

class CUpdate {
  /** Ends in the update dialog or in `CONTINUE_SPLASH`: a failed check never stops the start. */
  async checkUpdate(): Promise<void> {
    // Uses the line of the build kind, so a line chosen in the picker does not redirect the check.
    const reply = await LHttpAPI.getUpdateVersion(DNetCfg.endpointsOf(DNetCfg.buildLine).api ?? '', FNative.isAndroid);
    const update = reply.ok ? reply.data : undefined;
    // The comparison is negated so that a missing or non-numeric code also continues the splash:
    // `undefined > 30000` is false.
    if (!update || !(update.versionCode > DVersion.app_version_code)) {
      return Dispatcher.dispatch(UI_EVENT.CONTINUE_SPLASH);
    }
    const { forceUpdate, features: message, downloadUrl } = update;
    uicenter.show('UpdateVersion', UILayer.sceneTop, { data: { forceUpdate, message, downloadUrl } });
  }
}

export const cUpdate = new CUpdate();
