import { Logger } from '#core/log/log.ts';
import { loader } from '#engine/loader.ts';
import { observable } from '#engine/observable.ts';
import { Progress } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { secondStage } from '../code-stages.ts';
import { Brand, loadBrandFonts } from './brand.tsx';

const TIPS = ['拼命加载中', '拼命加载中.', '拼命加载中..', '拼命加载中...', '准备进入枰澜平台'];

const RESOURCES = [secondStage, loadBrandFonts, () => loader.font('Brush', '围棋象国际跳五子数独')];

/** Shown after each login, while the rest of the code and the lobby's lettering arrive. */
export class UILoadScene extends QuietScreen {
  @observable private fraction = 0;

  override onLoadCompleted(): void {
    this.fraction = 0;
    void this.loadRes();
  }

  /** Leaving would strand the player on the splash. After a failure this brings the offer to reload back. */
  override onBackPress(): void {
    void secondStage();
  }

  private async loadRes(): Promise<void> {
    await this.own(loader.batch(RESOURCES, (fraction) => (this.fraction = fraction)));
    Logger.debug(this, 'loadscene 资源加载结束');
    uicenter.show('HallScene', UILayer.scene, { tween: false });
    uicenter.removeShowUI([
      'HallScene',
      'UICommonWaitBox',
      'FloatAdvertising',
      'OpenAdvertising',
      'UISystemMessage',
      'GetItem',
    ]);
  }

  render() {
    return (
      <Brand>
        <Progress name="progress_load" value={this.fraction} />
        <p data-name="label_tip">{TIPS[Math.min(TIPS.length - 1, Math.floor(this.fraction * TIPS.length))]}</p>
      </Brand>
    );
  }
}
