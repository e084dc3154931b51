import { stageBus, UI_EVENT } from '#core/events.ts';
import { getTimeStampBySecond } from '#core/time/time.ts';
import { clock } from '#engine/clock.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { CSocket } from '#net/socket/socket.ts';
import { TimeLineMgr } from '#ui/anim/timeline.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { hasUnsentText } from '#ui/kit/field.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { hasConsent } from './consent.ts';

const LONG_ABSENCE_SECONDS = 600;

/** Going to the background and coming back. The page and the shell may both report one and the same change. */
class Lifecycle {
  private leftAt: number | undefined;

  addEvent(): void {
    document.addEventListener('visibilitychange', () =>
      document.hidden ? this.appDidEnterBackground() : this.appWillEnterForeground(),
    );
    stageBus.on(UI_EVENT.NET_RECOVER, this, this.netRecover);
  }

  appDidEnterBackground(): void {
    this.leftAt = getTimeStampBySecond();
    if (hasConsent()) {
      CSocket.checkNet(0);
      stageBus.event(UI_EVENT.UI_ENTER_GROUND, this.leftAt);
    }
    clock.pause();
  }

  appWillEnterForeground(): void {
    const now = getTimeStampBySecond();
    uiloading.hide();
    TimeLineMgr.resumeTimeLine();
    clock.resume();
    if (hasConsent()) {
      CSocket.checkNet(0);
      this.netRecover();
      stageBus.event(UI_EVENT.UI_BACK_GROUND, now);
    }
    if (this.leftAt === undefined) return;
    const gap = now - this.leftAt;
    this.leftAt = undefined;
    this.resumeSession(gap);
  }

  private resumeSession(secondsAway: number): void {
    if (uicenter.checkShowUI('UILogin') || uicenter.checkShowUI('LoadScene')) return;
    // The account is used elsewhere, or the server is down: what was asked then decides.
    if (CSocket.pause) return;
    const connect = () => CSocket.checkLoginOff() && CSocket.start();
    if (secondsAway <= LONG_ABSENCE_SECONDS) {
      connect();
    } else if (!uicenter.checkShowUI('SplashScreen')) {
      uicenter.showSystemTip({
        tip: '用户长时间未连接，请重新登录',
        okTxt: '重新登录',
        onlyConfirm: true,
        // A reload would take what he has written or begun with it.
        okCall: () =>
          hasUnsentText() || uicenter.open.some(({ screen }) => screen.hasWork) ? connect() : location.reload(),
      });
    }
  }

  private netRecover(): void {
    void CNoticMgr.getAnnouncement(undefined, true);
  }
}

export const lifecycle = new Lifecycle();
