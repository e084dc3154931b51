/*
 * Shows how to reach customer service: a QR code to scan above the contact text handed in as data.
 * The code is the same for every caller, while the text varies. The music stops while it is open.
 */
import type { GameKind } from '#protocol/kinds.ts';
import { QrCode } from '../art/qr-code.tsx';
import { Dialog } from '../kit/dialog.tsx';
import { Column, Text } from '../kit/layout.tsx';
import { QuietScreen } from '../quiet-screen.ts';

/**
 * `||` rather than `??`, so a setting left empty also falls back to the default.
 */
export const SERVICE_CODE: string = import.meta.env.VITE_SERVICE_WECHAT || '枰澜客服';

export interface ServiceData {
  type?: GameKind;
  /** The telephone number and the working hours. */
  content: string;
}

export class UIService extends QuietScreen<ServiceData> {
  render() {
    return (
      <Dialog title="联系客服" onClose={() => this.close()}>
        <Column align="center" gap={4}>
          <QrCode text={SERVICE_CODE} label="微信客服二维码" />
          <Text bold>扫一扫</Text>
          <Text tone="soft">添加微信客服</Text>
        </Column>
        <Text name="label_info" center>
          {this.data.content}
        </Text>
      </Dialog>
    );
  }
}
