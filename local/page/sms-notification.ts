import css from './sms-notification.module.css';

const SHOWN_FOR = 60_000;

let shown: { code: string; dismiss(): void } | undefined;

/** Plays the phone's message app: the local server returns the SMS beside its reply, where the app does not look. */
export function showSmsNotifications(): void {
  const send = window.fetch.bind(window);
  window.fetch = async (input, init) => {
    if (shown && String(init?.body).includes(`=${shown.code}`)) shown.dismiss();
    const response = await send(input, init);
    if (response.ok && response.url.endsWith('/sendCode')) {
      const reply: { localSms?: { verifyCode: string } } = await response.clone().json();
      if (reply.localSms) notify(reply.localSms.verifyCode);
    }
    return response;
  };
}

function notify(code: string): void {
  shown?.dismiss();
  const banner = element('div', '', css.banner);
  const digits = element('b', code);
  const message = element('p', '【枰澜】您的验证码是 ');
  banner.role = 'status';
  banner.dataset.name = 'sms_notification';
  digits.dataset.name = 'sms_code';
  message.append(digits, '，5分钟内有效。');
  banner.append(element('small', '短信 · 刚刚'), message);
  document.body.append(banner);

  // Taps go through to the title bar below it, and put it away.
  const onPointerDown = ({ clientY }: PointerEvent) => clientY < banner.getBoundingClientRect().bottom && dismiss();
  const timeout = setTimeout(dismiss, SHOWN_FOR);
  function dismiss() {
    clearTimeout(timeout);
    removeEventListener('pointerdown', onPointerDown, true);
    banner.remove();
    shown = undefined;
  }
  addEventListener('pointerdown', onPointerDown, true);
  shown = { code, dismiss };
}

function element(tag: string, textContent: string, className = ''): HTMLElement {
  return Object.assign(document.createElement(tag), { textContent, className });
}
