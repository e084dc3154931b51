import { clock } from '#engine/clock.ts';
import { showSmsNotifications } from './sms-notification.ts';

declare global {
  /** Lets a journey that has moved the page's time run what has become due. */
  var PINGLAN_TICK: (() => void) | undefined;
}

globalThis.PINGLAN_TICK = () => clock.tick();
showSmsNotifications();
