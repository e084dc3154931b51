import { randomDigits } from '../cipher.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';

interface SentCode {
  code: string;
  sentAt: number;
  triesLeft: number;
}

const CODE_LIFE = 5 * 60_000;
/** A little under the screens' countdown, so that a button that has come back always works. */
const RESEND_WAIT = 55_000;
const TRIES = 5;

/** SMS codes. There is no carrier: the terminal and the asking page stand in for the phone. */
export class SmsCodes extends Service {
  private readonly sent = new Map<string, SentCode>();

  send(mobile: string): string {
    if (!/^1\d{10}$/.test(mobile)) refuse('手机号码不正确');
    const last = this.sent.get(mobile);
    if (last && this.clock.now() - last.sentAt < RESEND_WAIT) refuse('验证码已发送，请稍后再试');
    const code = randomDigits(6);
    this.sent.set(mobile, { code, sentAt: this.clock.now(), triesLeft: TRIES });
    this.ctx.log(`[短信 → ${mobile.slice(0, 3)}****${mobile.slice(-4)}] 【枰澜】您的验证码是 ${code}，5分钟内有效。`);
    return code;
  }

  /** Uses the code up, or refuses the request. */
  verify(mobile: string, code: string): void {
    const sent = this.sent.get(mobile) ?? refuse('请先获取验证码');
    if (sent.triesLeft === 0 || this.clock.now() - sent.sentAt > CODE_LIFE) refuse('验证码已失效，请重新获取');
    sent.triesLeft--;
    if (sent.code !== code) refuse('验证码错误');
    this.sent.delete(mobile);
  }

  /** The unused code last sent to a number. */
  lastCode(mobile: string): string | undefined {
    return this.sent.get(mobile)?.code;
  }
}
