/*
 * Leads from the first picture to a login, each step starting the next: version, consent, update
 * check, announcement, advertisement, automatic login. The update check and the announcement are
 * joined by the `CONTINUE_SPLASH` event rather than by a call. The kiosk and the partner edition
 * leave the chain early. At the end the splash either closes itself for the login scene or stays
 * until a login under way removes it.
 */
import { DPcContrl, DVersion, EUrlChannel } from '#core/config/build.ts';
import { DNetCfg, getTestLoginCode } from '#core/config/config.ts';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { FNative, native } from '#core/native/native.ts';
import { DCache, GlobalCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { LoginMgr } from '#net/session/login.ts';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { hasConsent, recordConsent } from '../consent.ts';
import { CClientMonitorMgr } from '../monitor/monitor.ts';
import { cUpdate } from '../update/check.ts';
import { Brand, loadBrandFonts } from './brand.tsx';
import { loadAdvertosong } from './opening-advert.ts';

/** The first screen, and the chain that leads from it to a login: version, consent, update, maintenance, token. */
export class UISplashScreen extends QuietScreen {
  /**
   * Until it is set, `Brand` holds back the lettering, since a build under store review must not
   * show it.
   */
  @observable private versionKnown = false;

  override onLoadCompleted(): void {
    this.versionKnown = false;
    // Has to come before the chain starts: off mobile `checkUpdate` dispatches this event itself,
    // and nobody would hear it.
    this.listen(Dispatcher, UI_EVENT.CONTINUE_SPLASH, this.showNotice);
    if (!this.checkChessCourtUrl()) void this.initAppVersion();
  }

  /** There is nothing under it to go back to. */
  override onBackPress(): void {}

  /** The kiosk logs in with the account in its address and skips the whole chain. */
  private checkChessCourtUrl(): boolean {
    // All four parameters are needed; if one is missing, the ordinary chain runs.
    const { channel = '', account, password, type } = LoginMgr.getUrlParams();
    if (Number.parseInt(channel, 10) !== EUrlChannel.CHESS_COURT || !account || !password || !type) return false;
    DPcContrl.isChessCourt = true;
    DPcContrl.chessCourtType = Number.parseInt(type, 10);
    void LoginMgr.userAndpwdLogin(account, password);
    return true;
  }

  private async initAppVersion(): Promise<void> {
    await this.own(new Promise<void>((resolve) => DVersion.initAppVersion(resolve)));
    this.versionKnown = true;
    Logger.info(this, `checkAndoridReview:${DVersion.checkAndoridReview()}`);
    // This edition goes straight to the login scene, without the agreement, update check,
    // announcement or advertisement.
    if (FNative.isMobile && DVersion.checkIsVeku()) return this.enterPartnerEdition();
    this.judgeIsShowAgreement();
  }

  private judgeIsShowAgreement(): void {
    if (hasConsent()) {
      FNative.initNativeData();
      this.checkUpdate();
    } else this.showAgreement();
  }

  /** Refusing goes on as well; the question comes again at the next start. */
  private showAgreement(): void {
    // The answer is passed to the callback but not looked at, so both buttons lead to
    // `checkUpdate`.
    uicenter.show('Agreement', UILayer.sceneTop, { data: { callBack: () => this.checkUpdate() } });
  }

  private async enterPartnerEdition(): Promise<void> {
    recordConsent();
    await this.own(loadBrandFonts());
    DNetCfg.setLine();
    LoginMgr.enterLoginScene();
  }

  private checkUpdate(): void {
    if (FNative.isMobile) void cUpdate.checkUpdate();
    else Dispatcher.dispatch(UI_EVENT.CONTINUE_SPLASH);
  }

  private async showNotice(): Promise<void> {
    await this.own(new Promise<void>((resolve) => void CNoticMgr.getAnnouncement(resolve)));
    await this.goonSplash();
  }

  private async goonSplash(): Promise<void> {
    DNetCfg.setLine();
    // Read before `loadAdvertosong` starts, so this run shows what an earlier one stored and does
    // not wait for the network.
    const advert = DUser.openAdvertisingMsg;
    if (advert) uicenter.show('OpenAdvertising', UILayer.notice, { data: advert, tween: false });
    void loadAdvertosong();
    CClientMonitorMgr.init();
    if (await this.own(this.appStart())) return;
    this.close();
    LoginMgr.enterLoginScene();
  }

  /** Whether a login is under way, which then takes the splash down itself. */
  private async appStart(): Promise<boolean> {
    const resources = loadBrandFonts();
    const { id } = LoginMgr.getUrlParams();
    const testCode = getTestLoginCode();
    if (id && testCode && !FNative.isMobile && !native.isInWeiXin) {
      // In a browser outside WeChat, an `id` in the address logs a test account in by code: an
      // `id` of 7 gives the account `700000000`.
      return LoginMgr.verifyCodeLogin(`${id}00000000`, testCode);
    }
    const token = await this.own(DCache.readNativeData(GlobalCacheType.refreshToken));
    if (token) Logger.debug(this, '  splashScreen:自动登录');
    // `skipSucc` leaves the success step to the end of this method, so the lobby does not open
    // before the lettering is in. Without a stored token no login is tried.
    const loggedIn = token !== '' && (await this.own(LoginMgr.autoLogin(token, { skipSucc: true })));
    // Begun before the login, so both run side by side. A font that fails to load does not stop
    // the start, as `loadBrandFonts` settles either way.
    await this.own(resources);
    if (loggedIn) void LoginMgr.loginSucc();
    return loggedIn;
  }

  render() {
    return <Brand versionKnown={this.versionKnown} />;
  }
}
