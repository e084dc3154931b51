import { Logger } from '#core/log/log.ts';
import { DUser } from '#core/user.ts';
import { loader } from '#engine/loader.ts';
import { observable } from '#engine/observable.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { HallResLoad, type PreloadData } from '#ui/hall-table.ts';
import { Page } from '#ui/kit/page.tsx';
import { Progress } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { getGameBoardInfo } from './board-styles.ts';
import css from './preload.module.css';

/** For a hall that is loaded already, a shorter wait only blocks touches: the page would be a flash, and slow it. */
const UNSEEN_MS = 300;

export class UIPreLoadUI extends Screen<PreloadData> {
  override readonly overlay = true;
  @observable private progress = 0;
  @observable private seen = false;

  override onLoadCompleted(data: PreloadData): void {
    this.seen = !data.portrait || !DUser.loadedFlag[data.button];
    this.after(UNSEEN_MS, () => (this.seen = true));
    this.watch(() => DUser.uid, this.close, { skipFirst: true });
    void this.start(data);
  }

  private async start({ button, done, failed }: PreloadData): Promise<void> {
    const asked = getGameBoardInfo(HallResLoad.getGameType(button));
    // Its session has ended, and nothing else would uncover the login screen.
    void asked.then((reply) => !reply.ok && reply.abandoned && this.close());
    const styles = await this.own(asked);
    if (!styles.ok) {
      this.close();
      uicenter.createWaitBox('获取棋盘棋子信息错误');
      failed?.();
      return;
    }
    if (!DUser.loadedFlag[button]) {
      const complete = await this.own(loader.batch(HallResLoad.getResData(button), (share) => (this.progress = share)));
      Logger.debug(this, '游戏资源加载结束', complete);
      DUser.loadedFlag[button] = complete;
    }
    // Some lettering may be missing. The hall opens first, or the stage would turn back to the screen below in between.
    try {
      done();
    } finally {
      this.close();
    }
  }

  render() {
    if (!this.seen) return <div class={css.cover} />;
    const { button } = this.data;
    const kind = HallResLoad.getGameType(button);
    return (
      <Page tone="teal" bare bodyClass={css.preload}>
        {HallResLoad.getGameResType(kind) === button && <Emblem kind={kind} size={280} />}
        <h1 data-name="img_title">{HallResLoad.getTitle(button)}</h1>
        <Progress name="progress_load" value={this.progress} class={css.bar} />
        <p data-name="label_tip">资源加载中 {Math.floor(100 * this.progress)}%</p>
      </Page>
    );
  }
}
