/*
 * Lists the player's delivery addresses, and lets one be chosen, edited, deleted or made the
 * default. The screen owns the list and the requests, while a row only draws an address and
 * reports taps. No row is patched after a change: the list is loaded again, so that it shows what
 * the server holds. A chosen address goes to the opener's `callBack`.
 */
import { Plus, SquarePen, Trash2 } from 'lucide-preact';
import type { ToldResult } from '#net/http/failure.ts';
import { CMall } from '#net/pay/mall.ts';
import type { AddressInfo } from '#protocol/replies/market.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { CheckBox } from '#ui/kit/choice.tsx';
import { Card, Line } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { Receiver } from '../parts.tsx';
import { ask } from '../question.ts';
import { honorific } from '../texts.ts';
import css from './addresses.module.css';

export interface AddressListData {
  /** Gets the chosen address. */
  callBack?: (address: AddressInfo) => unknown;
}

interface AddressItemProps {
  address: AddressInfo;
  onChoose: () => unknown;
  onDefault: () => unknown;
  onEdit: () => unknown;
  onDelete: () => unknown;
}

/**
 * Keeps no state of its own. The tick follows `acquiescence` of the address, so a tap on the box
 * only asks for the change, and new data has to bring the new tick.
 */
function AddressItem({ address, onChoose, onDefault, onEdit, onDelete }: AddressItemProps) {
  return (
    <Card name="item_address" class={css.address}>
      <Tap name="img_bg" onTap={onChoose}>
        <Receiver
          who={`${address.name}(${honorific(address)})`}
          tel={address.tel}
          address={`${address.address}${address.room}`}
        />
      </Tap>
      <Line class={css.tools} gap={0}>
        <CheckBox name="checkbox_default" class={css.mark} checked={!!address.acquiescence} onChange={onDefault}>
          默认地址
        </CheckBox>
        <IconButton name="btn_edit" icon={SquarePen} size={34} label="编辑" onTap={onEdit} />
        <IconButton name="btn_delete" icon={Trash2} size={34} label="删除" onTap={onDelete} />
      </Line>
    </Card>
  );
}

export class UIAddress extends Screen<AddressListData> {
  private readonly list = new AdaptionList(this, { load: (page) => CMall.reqAddress(page), rows: (data) => data.list });

  override onLoadCompleted(): void {
    this.list.reload();
  }

  /**
   * Without an address the form opens blank. Its `callBack` ignores the saved record and reloads,
   * which serves a new address and an edited one alike.
   */
  private edit(address?: AddressInfo): void {
    uicenter.show('AddAddress', UILayer.sceneTop, { data: { address, callBack: () => this.list.reload() } });
  }

  /**
   * The caller has already started the request; this waits for it and shows `done` if it
   * succeeded. The reload comes after a failure too, so the rows match the server in both cases.
   */
  private async change(request: Promise<ToldResult>, done: string): Promise<void> {
    if ((await this.busy(request)).ok) uicenter.createWaitBox(done);
    this.list.reload();
  }

  /**
   * A tap on the address that is already the default sends nothing, so the default cannot be
   * switched off here, only moved to another address. The request carries just the id and the
   * flag.
   */
  private makeDefault({ id, acquiescence }: AddressInfo): void {
    if (acquiescence !== 1) void this.change(CMall.reqSaveAddress({ acquiescence: 1, id }), '设置成功!');
  }

  private remove({ id = '' }: AddressInfo): void {
    // The request is made inside the function, not before the question, because calling
    // `delAddress` earlier would send it without waiting for the answer.
    ask('是否删除该地址？', () => this.change(CMall.delAddress(id), '删除成功!'));
  }

  render() {
    const add = <IconButton name="btn_add" icon={Plus} label="新增地址" onTap={() => this.edit()} />;
    return (
      <Page title="收货地址" actions={add} bare>
        <PagedList list={this.list} end={ELoadType.END} empty="还没有收货地址">
          {(address) => (
            <AddressItem
              address={address}
              onChoose={() => this.closeAfter(() => this.data.callBack?.(address))}
              onDefault={() => this.makeDefault(address)}
              onEdit={() => this.edit(address)}
              onDelete={() => this.remove(address)}
            />
          )}
        </PagedList>
      </Page>
    );
  }
}
