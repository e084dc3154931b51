/*
 * Provides the dialogs of Chinese chess play: a question whose texts and callbacks come from the
 * caller, and variants of the shared settings and draw offer dialogs that mostly fill in fixed
 * choices.
 */
import { UIDrawOffer } from '#play/dialogs/offer.tsx';
import { UIGameSetting } from '#play/dialogs/settings.tsx';
import { Question } from '#ui/kit/dialog.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

export interface NotifyData {
  title: string;
  content: string;
  onlyOneBtn?: boolean;
  confirmCallBack?: () => unknown;
  cancelCallBack?: () => unknown;
}

export class UICChessNotify extends Screen<NotifyData> {
  render() {
    const { title, content, onlyOneBtn, confirmCallBack, cancelCallBack } = this.data;
    // Serves the close button and the refusing one alike, so closing counts as a refusal. With
    // `onlyOneBtn` the refusing button goes, but closing still runs `cancelCallBack`.
    const cancel = () => this.closeAfter(cancelCallBack);
    return (
      <Question
        title={title}
        closeName="btn_cancel"
        onClose={cancel}
        refuse={onlyOneBtn ? undefined : { name: 'btn_collect', onTap: cancel }}
        agree={{ name: 'btn_confirm', onTap: () => this.closeAfter(confirmCallBack) }}
      >
        {content}
      </Question>
    );
  }
}

export class UICChessSetting extends UIGameSetting {
  protected readonly colon = ':';
  protected readonly closesOutside = false;
  protected readonly chatSwitch = 'cchess';

  override bgmType(): BgmType {
    return BgmType.cchess;
  }
}

export class UICChessSumApply extends UIDrawOffer {
  override bgmType(): BgmType {
    return BgmType.go;
  }
}
