import { Wallet } from 'lucide-preact';
import { callApp } from './app-link.ts';
import { keychain } from './keychain.ts';
import { present } from './overlay.tsx';
import { Choices, Sheet } from './parts.tsx';
import css from './phone.module.css';

/** The App Store's answers since the last login, one a line. */
const PURCHASES = 'app-store-purchases';

interface PayService {
  title: string;
  colour: string;
  /** Takes the money, and gives the answer for the app. */
  charge(order: string): Promise<string>;
  failed: string;
  cancelled: string;
}

/** Tells the merchant's server that the order is paid, as the payment service would. */
async function settle(order: string): Promise<string> {
  const response = await fetch('/local/pay/settle', { method: 'POST', body: order });
  if ((await response.json()).code !== 1) throw new Error('The order was refused');
  return new URLSearchParams(order).get('out_trade_no') ?? '';
}

const SERVICES: readonly PayService[] = [
  {
    title: '支付宝',
    colour: '#1668c4',
    async charge(order) {
      const trade = { code: '10000', out_trade_no: await settle(order) };
      const signed = JSON.stringify({ alipay_trade_app_pay_response: trade, sign: 'c2ln/bg==', sign_type: 'RSA2' });
      // The signed block is pasted in unescaped, and the app has to cope with that.
      return `{"resultStatus":"9000","memo":"","result":"${signed}"}`;
    },
    failed: '{"resultStatus":"4000"}',
    cancelled: '{"resultStatus":"6001"}',
  },
  {
    title: '微信支付',
    colour: '#12804a',
    charge: (order) => settle(order).then(() => '{"result":0}'),
    failed: '{"result":2}',
    cancelled: '{"result":1}',
  },
  {
    title: 'App Store',
    colour: '#1c1c1e',
    async charge(payId) {
      const answer = JSON.stringify({ receiptData: btoa(JSON.stringify({ payId, transactionId: Date.now() })) });
      await keychain.set(PURCHASES, `${await keychain.get(PURCHASES)}${answer}\n`);
      return answer;
    },
    failed: '{"msg":"购买失败"}',
    cancelled: '{"msg":"已取消购买"}',
  },
];

export async function pay(order: string, channel: string): Promise<string> {
  const service = SERVICES[Number(channel)];
  if (!service) throw new Error(`Unknown payment channel ${channel}`);
  const amount = new URLSearchParams(order).get('total_amount');
  const works = await present<boolean>((close) => (
    <Sheet title={service.title} onClose={close}>
      <div class={css.hero}>
        <span class={css.appIcon} style={{ background: service.colour }}>
          <Wallet />
        </span>
        <strong>向 枰澜 付款{amount && ` ¥${amount}`}</strong>
        <small>模拟支付，不会产生真实扣款</small>
      </div>
      <Choices of={{ 确认支付: () => close(true), 模拟失败: () => close(false), 取消支付: close }} />
    </Sheet>
  ));
  if (works === undefined) return service.cancelled;
  return works ? service.charge(order).catch(() => service.failed) : service.failed;
}

/** The store cannot know which receipts reached the server, so it hands each over once more at the next login. */
export async function startIAP(): Promise<void> {
  const answers = (await keychain.get(PURCHASES)).split('\n').filter(Boolean);
  if (answers.length) await keychain.set(PURCHASES, '');
  for (const answer of answers) callApp('IPAPay', answer);
}

export async function alipayAuth(): Promise<string> {
  const granted = await present<boolean>((close) => (
    <Sheet title="支付宝授权" onClose={close}>
      <p class={css.note}>枰澜 申请获取你的支付宝账号，用于提现。</p>
      <Choices of={{ 同意授权: () => close(true), 拒绝: close }} />
    </Sheet>
  ));
  const result = 'success=true&result_code=200&user_id=2088102177846880&scope=kuaijie';
  return granted ? JSON.stringify({ resultStatus: '9000', result }) : '';
}
