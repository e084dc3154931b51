import { uicenter } from '#ui/uicenter.ts';
import type { CodeCountdown } from '#ui/widgets/code-field.tsx';
import { LHttpAPI } from '../http/api.ts';
import { tellFailure } from '../http/failure.ts';

/** What is wrong with a number, judged by its length alone. */
export function phoneLengthFault(mobile: string): string | undefined {
  if (!mobile) return '请先输入手机号';
  return mobile.length === 11 ? undefined : '请输入正确的手机号';
}

/** Has a code sent and starts the countdown, unless the screen has found a `fault` with the number. */
export async function requestCode(countdown: CodeCountdown, mobile: string, fault: string | undefined): Promise<void> {
  if (fault) return uicenter.createWaitBox(fault);
  const sent = await uicenter.lockWhile(countdown.owner, LHttpAPI.sendCode_APi(mobile));
  if (sent.ok) countdown.start();
  else tellFailure(sent);
}
