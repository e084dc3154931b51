/*
 * Runs start-up in a fixed order: ports and native entry points, the stage, the version list, the
 * release-version file, the server lines, storage, and last the splash screen. The order carries
 * data, since the build kind taken from one file decides which server line a later step chooses.
 * The files that start-up depends on are loaded through one retry helper, so a failed load holds
 * the sequence at that step instead of ending it.
 */
import { DEnv, DVersion, RELEASE_VERSION_PATH } from '#core/config/build.ts';
import { DNetCfg } from '#core/config/config.ts';
import { DataCenterInitialize } from '#core/data.ts';
import { Logger } from '#core/log/log.ts';
import { native } from '#core/native/native.ts';
import { loader } from '#engine/loader.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { UILayer } from '#ui/layers.ts';
import { mountStage } from '#ui/root.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { backListener } from './back-key.ts';
import { fetchSecondStage } from './code-stages.ts';
import { entryPoints } from './entry-points.ts';
import { lifecycle } from './lifecycle.ts';
import { fillPorts } from './ports.ts';
import { reLoadAdvertosong } from './splash/opening-advert.ts';

/** From the loaded code to the splash screen, which owns everything after that. */
class C_Global {
  async start(): Promise<void> {
    this.registNative();
    this.loadStage();
    await this.untilLoaded(() => loader.loadVersions());
    this.onVersionLoaded();
    await this.onConfigLoaded();
    await this.init();
  }

  private registNative(): void {
    fillPorts();
    // Set after `fillPorts`, so that code coming in through the global finds the ports filled.
    globalThis.NativeModule = entryPoints;
  }

  private loadStage(): void {
    mountStage(document.getElementById('stage') ?? document.body.appendChild(document.createElement('div')));
  }

  private onVersionLoaded(): void {
    DVersion.getUmChannel();
  }

  private async onConfigLoaded(): Promise<void> {
    // Not awaited, so a slow advert does not hold up the steps below.
    void reLoadAdvertosong();
    // This sets `DEnv.build`, which `DNetCfg` reads when it picks a line, so it has to finish
    // before `init` runs.
    DEnv.applyReleaseVersion(await this.untilLoaded(() => loader.json(RELEASE_VERSION_PATH)));
    lifecycle.addEvent();
    native.engineLoadFinished();
  }

  private async init(): Promise<void> {
    this.initMgr();
    await this.untilLoaded(() => DNetCfg.loadCfg());
    // The splash reads the stored token, so storage has to be unlocked before it.
    await DataCenterInitialize();
    backListener(() => uicenter.popUIByStep());
    uicenter.show('SplashScreen', UILayer.scene, { tween: false });
    void fetchSecondStage();
  }

  private initMgr(): void {
    CNoticMgr.init();
  }

  /** Start-up cannot go on without these files, so the player is asked to try again until they are in. */
  private async untilLoaded<T>(load: () => Promise<T>): Promise<T> {
    // Takes a function rather than a promise, because each attempt has to start a new load. The
    // caller's promise stays pending through all failures and resolves with the first success.
    try {
      return await load();
    } catch (error) {
      Logger.error(this, 'start-up file', error);
      await new Promise<void>((okCall) =>
        uicenter.showSystemTip({ tip: '启动失败，请检查网络后重试', okTxt: '重试', onlyConfirm: true, okCall }),
      );
      return this.untilLoaded(load);
    }
  }
}

export const CGlobal = new C_Global();
