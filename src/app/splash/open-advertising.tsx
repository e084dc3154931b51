import { FNative } from '#core/native/native.ts';
import type { Advertisement } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { Screen } from '#ui/screen.ts';
import css from './splash.module.css';

const COUNTDOWN_SECONDS = 3;

export class UIOpenAdvertising extends Screen<Advertisement> {
  @observable private remaining = 0;

  override onLoadCompleted({ cover }: Advertisement): void {
    this.remaining = cover ? COUNTDOWN_SECONDS : 0;
    if (cover) this.every(1000, this.countDown);
  }

  private countDown(): void {
    if (this.remaining > 0) this.remaining--;
    else this.close();
  }

  private follow(): void {
    if (!this.data.link) return;
    void LHttpAPI.openClick();
    FNative.openWeb(this.data.link);
    this.close();
  }

  render() {
    return (
      <div class={css.advert}>
        <button type="button" data-name="img_advertising" class={css.cover} onClick={() => this.follow()}>
          {this.data.cover && <img src={this.data.cover} alt={this.data.title ?? '广告'} />}
        </button>
        <button type="button" data-name="box_btn" class={css.skip} onClick={() => this.close()}>
          <span data-name="label_font">{this.remaining > 0 ? `跳过：${this.remaining}` : '跳过'}</span>
        </button>
      </div>
    );
  }
}
