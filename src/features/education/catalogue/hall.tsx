/*
 * Puts the course catalogue into a screen with a title, a button for the orders and a way back.
 * The catalogue is a view that this screen makes itself, so the screen also has to pass on its
 * opening, its return to the front and its release.
 */
import { ReceiptText } from 'lucide-preact';
import { Scene } from '#engine/view.tsx';
import { CSocket, wsType } from '#net/socket/socket.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LandscapeScreen } from '../landscape.ts';
import css from './catalogue.module.css';
import { UITeachHomeVideoHall } from './home.tsx';

/** A coupon opens the hall with its scene and game. */
export type EducationHallData = { type: number; gameType?: GameKind } | undefined;

export class UIEducationHall extends LandscapeScreen<EducationHallData> {
  private readonly home = new UITeachHomeVideoHall();

  override onLoadCompleted(data: EducationHallData): void {
    this.onRelease(() => this.home.release());
    this.onReturn(() => this.home.refresh());
    // Has to come before onLoadCompleted(), which fetches the tags of whichever game is set at
    // that moment.
    this.home.setGameType(data?.gameType);
    this.home.onLoadCompleted();
  }

  override bgmType(): BgmType {
    return BgmType.no;
  }

  override onBackPress(): void {
    // The page's back button calls this method too, so leaving by it also switches the socket to
    // the normal type.
    CSocket.socketChange(wsType.normal);
    this.close();
  }

  render() {
    const showOrders = () => uicenter.show('UIEducationOrder', UILayer.sceneTop);
    const orders = (
      <Button name="btn_order" variant="light" icon={ReceiptText} small onTap={showOrders}>
        订单记录
      </Button>
    );
    const title = <span class={css.brand}>枰澜课堂</span>;
    return (
      <Page tone="teal" title={title} actions={orders} onBack={() => this.onBackPress()} bare>
        <Scene of={this.home} />
      </Page>
    );
  }
}
