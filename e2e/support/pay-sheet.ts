import type { Device } from './stage.ts';

export type SheetAnswer = '确认支付' | '取消支付' | '模拟失败';

/** The simulated shell's stand-in for a payment app. */
export const paySheet = (device: Device) => device.page.getByRole('dialog', { name: /支付宝|微信支付|App Store/ });

export const answerSheet = (device: Device, answer: SheetAnswer) =>
  paySheet(device).getByRole('button', { name: answer }).click();
