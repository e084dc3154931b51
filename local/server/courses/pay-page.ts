/*
 * Draws the pay page as one self-contained HTML text, with content chosen by the order's state. It
 * changes nothing itself: its button posts back to the route that served it, which settles the
 * order and draws the page again.
 */
import { isPaid, type PayOrder } from '../payments/payments.ts';
import { escapeXml } from '../pictures/svg.ts';

export const PAY_PAGE = '/local/pay/page';

const STYLE = `body{margin:0;padding:15vh 24px;background:#f6f0e3;color:#22302f;font:18px/1.6 sans-serif;text-align:center}
strong{display:block;font-size:44px}small{color:#636e6c}
button{margin:24px;padding:12px 64px;border:0;border-radius:99px;background:#b5301f;color:#fff;font:inherit}`;

function content(order: PayOrder | undefined): string {
  // Must come before the next check, since a paid order is no longer waiting and would be shown as
  // expired.
  if (order && isPaid(order)) return '<h1>支付成功</h1><p>请回到枰澜继续。</p>';
  // Covers a missing order as well as one that is cancelled or timed out.
  if (order?.state !== 'waiting') return '<h1>二维码已失效</h1><p>请回到枰澜重新获取。</p>';
  // The form has no action, so it posts to the page's own address and brings the order number and
  // signature back in the query. A price of 88 is shown as ¥88.00.
  return `<h1>模拟收银台</h1><p>${escapeXml(order.title)}</p><strong>¥${order.yuan.toFixed(2)}</strong>
<form method="post"><button>确认支付</button></form><small>不会真的扣款</small>`;
}

/** Stands for the page that a payment app opens from a scanned code. */
export function payPage(order: PayOrder | undefined): string {
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>模拟收银台</title><link rel="icon" href="data:,"><style>${STYLE}</style>${content(order)}</html>`;
}
