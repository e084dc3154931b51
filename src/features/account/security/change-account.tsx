/*
 * Lists the accounts remembered on this device and lets the player switch to one, delete its
 * record or add another. The screen keeps a copy of the cached list in `others` and reads it again
 * after a deletion. Each row handles its own drag, and hands taps back to the screen through
 * `onSwitch` and `onDelete`. Switching logs in with the refresh token stored in the record.
 */
import { Plus } from 'lucide-preact';
import { useRef, useState } from 'preact/hooks';
import { type D_LocalUser, DAccount } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { PlayerMgr } from '#net/session/accounts.ts';
import { LoginMgr } from '#net/session/login.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { useDrag } from '#ui/widgets/drag.ts';
import css from './security.module.css';

/**
 * In pixels. It is both the width of the button and the furthest a row can slide, and goes to the
 * stylesheet as `--width`.
 */
const DELETE_WIDTH = 160;
const TAP_DISTANCE = 3;

interface AccountItemProps {
  account: D_LocalUser;
  onSwitch: () => unknown;
  onDelete: () => unknown;
}

/** A drag to the left uncovers its delete button. */
function AccountItem({ account, onSwitch, onDelete }: AccountItemProps) {
  const box = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  // Horizontal distance of the drag in progress, negative to the left; 0 when there is none.
  const [drag, setDrag] = useState(0);
  // Pixels of the button in view after moving `by` from the resting place. Closed, a drag of -50
  // gives 50; open, a drag of 30 gives 130. The clamp stops a row from going past either end.
  const uncovered = (by: number) => clamp((open ? DELETE_WIDTH : 0) - by, 0, DELETE_WIDTH);
  useDrag(box, {
    tapDistance: TAP_DISTANCE,
    move: ({ x }) => setDrag(x),
    end: ({ x }, cancelled) => {
      // A move under 3 pixels or a cancelled drag leaves the row as it was. Any longer move to the
      // left opens it. To the right, an open row stays open while more than 120 pixels remain: 30
      // leaves 130 and it stays, 40 leaves 120 and it closes.
      if (!cancelled && Math.abs(x) >= TAP_DISTANCE) setOpen(x < 0 || uncovered(x) > DELETE_WIDTH * 0.75);
      // Back to 0 in both cases, so the row comes to rest fully open or fully closed, with the
      // `settling` class on again.
      setDrag(0);
    },
  });
  return (
    <div
      class={cx(css.account, drag === 0 && css.settling)}
      style={{ '--width': `${DELETE_WIDTH}px`, '--uncovered': `${uncovered(drag)}px` }}
      data-name="Account_Item"
    >
      <div ref={box} class={css.drag}>
        <Row
          name="box_drag"
          card
          leading={<Avatar nickName={account.nickName} />}
          title={<Text name="label_username">{account.nickName}</Text>}
          detail={`ID:${account.playerId}`}
          onTap={onSwitch}
        />
      </div>
      <Tap name="delete_btn" class={css.delete} onTap={onDelete}>
        删除
      </Tap>
    </div>
  );
}

/** Not owned by the screen, which a successful switch closes. */
async function switchTo({ refreshToken }: D_LocalUser): Promise<void> {
  const onFail = () => {
    uicenter.createWaitBox('该账号已失效，请跳转到登陆页');
    LoginMgr.enterLoginScene(LoginMgr.isLogin);
  };
  // The success message depends on a truthy result; a dead token is told by `onFail` instead.
  if (await uicenter.lockUntil(LoginMgr.autoLogin(refreshToken, { onFail }))) uicenter.createWaitBox('切换成功');
}

export class UIChangeAccount extends Screen {
  @observable private others: readonly D_LocalUser[] = [];

  override onLoadCompleted(): void {
    this.refreshPanel();
  }

  private refreshPanel(): void {
    this.others = PlayerMgr.getHistoryPlayerLocalCache();
  }

  private askToDelete({ playerId }: D_LocalUser): void {
    uicenter.createSelectorBox('确认删除该账号？', undefined, () => {
      PlayerMgr.removePlayerLocalCache(playerId);
      // The removal goes to the cache, so `others` must be read anew for the row to disappear.
      this.refreshPanel();
    });
  }

  render() {
    const { others } = this;
    return (
      <Page title="切换账号">
        <Row
          name="view_current_account"
          card
          leading={<Avatar src={DUser.avatar} nickName={DUser.nickName} frame={DUser.headBox} />}
          title={<Text name="label_username">{DUser.nickName}</Text>}
          detail={`ID:${DUser.uid}`}
        >
          <Tag>当前账号</Tag>
        </Row>
        {others.length > 0 && (
          <Column name="history_account_list" gap={20}>
            <Text size="s" tone="soft">
              点击切换账号，左滑删除记录
            </Text>
            {others.map((account) => (
              <AccountItem
                key={account.playerId}
                account={account}
                onSwitch={() => switchTo(account)}
                onDelete={() => this.askToDelete(account)}
              />
            ))}
          </Column>
        )}
        {others.length < DAccount.limitSaveAccountCount && (
          <Button
            name="btn_add_account"
            variant="secondary"
            block
            icon={Plus}
            onTap={() => LoginMgr.enterLoginScene(true)}
          >
            添加账号
          </Button>
        )}
      </Page>
    );
  }
}
