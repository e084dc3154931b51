/*
 * Lets the player choose an avatar or a frame, on two tabs over one grid. `selectTab` fetches the
 * list of a tab through `load`, which also keeps the `state` that both tabs share. `cells` turns
 * the list in view into tappable cells, and `renderGrid` shows a notice when there are none. A
 * choice goes to the server first and enters `DUser` on success, from where the preview and the
 * check marks are drawn.
 */
import { Check } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { frameOf } from '#halls/backpack/package-item.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import { type BackpackItem, DItemType } from '#protocol/replies/backpack.ts';
import { Tap, type TapProps } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar, type AvatarProps } from '#ui/kit/picture.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISelectHeader } from '#ui/widgets/selectors.tsx';
import css from './profile.module.css';
import { updateProfile } from './update.ts';

const TABS = ['头像', '头像框'];
const AVATARS = 0;

/** A listed address may carry a query that the stored one lacks. */
const isWorn = (address: string) => DUser.avatar !== '' && address.includes(DUser.avatar);

function Cell({ look, ...tap }: TapProps & { look: AvatarProps }) {
  return (
    <Tap {...tap} class={css.cell}>
      <Avatar {...look} nickName={DUser.nickName} size={112} />
      {tap.selected && <Check class={css.mark} size={24} strokeWidth={3.5} aria-hidden />}
    </Tap>
  );
}

export class UISelectHeads extends Screen {
  @observable private tab = AVATARS;
  @observable private avatars: readonly string[] = [];
  @observable private frames: readonly BackpackItem[] = [];
  @observable private state: 'loading' | 'failed' | 'loaded' = 'loading';

  override onLoadCompleted(): void {
    void this.selectTab(AVATARS);
  }

  private async selectTab(tab: number): Promise<void> {
    // Must be set before `load` runs, which takes the tab it works for from here.
    this.tab = tab;
    if (tab === AVATARS) {
      const avatars = await this.load(LHttpAPI.getSelectHeads_API());
      // A failure also yields an empty list, so the avatars loaded earlier stay. The Set drops
      // repeated addresses, which would clash as keys in the grid.
      if (avatars.length > 0) this.avatars = [...new Set(avatars)].sort();
    } else {
      const frames = await this.load(LHttpAPI.getSelectHeadBoxs(DItemType.HEADERBOX));
      if (frames.length > 0) this.frames = frames;
    }
  }

  private async load<Item>(request: Promise<HttpResult<readonly Item[] | null>>): Promise<readonly Item[]> {
    // Remembered before the wait, because the player may change tabs meanwhile. An answer for tab
    // 0 that arrives on tab 1 leaves `state` alone, yet its list is still kept for the return to
    // tab 0.
    const { tab } = this;
    this.state = 'loading';
    const reply = await this.own(request);
    if (tab === this.tab) this.state = reply.ok ? 'loaded' : 'failed';
    if (reply.ok) return reply.data ?? [];
    tellFailure(reply);
    return [];
  }

  private async chooseAvatar(avatar: string): Promise<void> {
    if (isWorn(avatar)) return;
    const reply = await updateProfile(this, { avatar });
    // The address to keep comes from the reply, not from the tap; without one nothing changes
    // here.
    if (!reply.ok || !reply.data?.avatar) return;
    DUser.avatar = reply.data.avatar;
    uicenter.createWaitBox('头像已更新');
  }

  private async chooseFrame(item: BackpackItem): Promise<void> {
    if (frameOf(item) === DUser.headBox) return;
    const reply = await this.busy(LHttpAPI.getPlayerBackPackUpdate(item.propsId));
    if (!reply.ok) return tellFailure(reply);
    // The reply is not read for the frame, so the chosen item supplies it.
    DUser.headBox = frameOf(item);
    uicenter.createWaitBox('头像框已更新');
  }

  private get cells(): ComponentChildren[] {
    if (this.tab === AVATARS) {
      // For the mark the stored address must begin the listed one, as `a.png` begins `a.png?v=2`.
      // `isWorn` rules out an empty stored address, with which every text begins.
      return this.avatars.map((src, index) => (
        <Cell
          key={src}
          name="SelectHeads_Item"
          label={`头像${index + 1}`}
          look={{ src }}
          selected={isWorn(src) && src.startsWith(DUser.avatar)}
          onTap={() => this.chooseAvatar(src)}
        />
      ));
    }
    return this.frames.map((item) => (
      <Cell
        key={item.propsId}
        name="SelectHeadBoxs_Item"
        label={item.name}
        look={{ src: DUser.avatar, frame: frameOf(item) }}
        selected={frameOf(item) === DUser.headBox}
        onTap={() => this.chooseFrame(item)}
      />
    ));
  }

  private renderGrid() {
    const { cells, state } = this;
    // Cells go before `state`, so a filled grid stays visible during a reload and after a failed
    // one.
    if (cells.length > 0) return <div class={css.grid}>{cells}</div>;
    if (state === 'failed') return <Failed onRetry={() => this.selectTab(this.tab)} />;
    return state === 'loading' ? <Loading /> : <Empty />;
  }

  render() {
    const preview = (
      <div class={css.portrait}>
        <Avatar name="view_header" src={DUser.avatar} nickName={DUser.nickName} frame={DUser.headBox} size={200} />
        <UISelectHeader
          class={css.tabs}
          items={TABS}
          selectIdx={this.tab}
          onSelectItem={(tab) => this.selectTab(tab)}
        />
      </div>
    );
    return (
      <Page title="设置头像" header={preview}>
        {this.renderGrid()}
      </Page>
    );
  }
}
