/*
 * Shows the rules of the variant with face-down pieces in a dialog whose single button closes it.
 */
import { Question } from '#ui/kit/dialog.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

export class UICChessUnveilRule extends Screen {
  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  render() {
    return (
      <Question title="揭棋规则" agree={{ name: 'btn_cancel', text: '知道了', onTap: () => this.close() }}>
        开局时除将、帅外，棋子全部反扣，随机摆在原位。暗子第一步按所在位置的棋子走，走后翻开，此后按真实身份行棋。翻开的士、象可以过河。将死或困毙对方即获胜。
      </Question>
    );
  }
}
