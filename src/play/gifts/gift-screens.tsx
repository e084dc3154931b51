/*
 * Offers the gifts in a dialog and sends the one that is tapped. The shared chooser requests the
 * shop's list once the screen has loaded, and `renderGifts` matches it by number to the fixed
 * `GIFTS`, so the pictures appear before the prices do. A tap goes through `give` to `DGiftInfo`.
 * One screen shows the gifts alone; the other puts a player's card above them, filled by a second
 * request.
 */
import { Coins } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { GameGt, type GameKind } from '#protocol/kinds.ts';
import type { DGift } from '#protocol/replies/gifts.ts';
import type { PlayerRecord } from '#protocol/replies/player.ts';
import { GIFTS, GiftPicture } from '#ui/art/gifts.tsx';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { DGiftInfo, giftNumber } from './gift-info.ts';
import css from './gifts.module.css';

/**
 * Who receives the gift, and in which kind of game. Without a `gameId` the gift is sent with no
 * game attached.
 */
export interface GiftTarget {
  type: GameKind;
  playerId: string;
  gameId?: string;
}

export interface GiftHeadData extends GiftTarget {
  /**
   * The button for the personal page is hidden for MATCH. With `undefined` it still shows,
   * provided `infoCall` is given.
   */
  gt: GameGt | undefined;
  /** Opens the player's personal page. */
  infoCall?: () => unknown;
}

/** One tap gives one gift, if the shop has it, and closes the screen. */
abstract class GiftChooser<Data extends GiftTarget> extends Screen<Data> {
  /**
   * Empty until the list arrives, and still empty if the request fails. Meanwhile each price reads
   * '--'.
   */
  @observable private gifts: readonly DGift[] = [];

  override onLoadCompleted(): void {
    void this.loadGifts();
  }

  private async loadGifts(): Promise<void> {
    this.gifts = [];
    const reply = await this.own(DGiftInfo.req());
    if (reply.ok) this.gifts = reply.data.propsProductList;
  }

  /**
   * `gift` is undefined when the list has not arrived or does not hold the tapped number. The
   * screen then closes without sending anything.
   */
  private give(gift: DGift | undefined): void {
    const { gameId, playerId, type } = this.data;
    if (gift) DGiftInfo.giveGift(gameId, playerId, gift, type);
    this.close();
  }

  protected renderGifts() {
    return (
      <div class={css.gifts}>
        {GIFTS.map(({ name }, index) => {
          // Numbers start at 1, so the order of `GIFTS` matters: its first entry is paired with
          // the shop's 'gift1'. Moving an entry would put its name beside another gift's price and
          // product.
          const number = index + 1;
          const gift = this.gifts.find((listed) => giftNumber(listed) === number);
          return (
            <Tap key={name} name={`gift_${number}`} class={css.gift} onTap={() => this.give(gift)}>
              <GiftPicture gift={number} size={84} />
              {name}
              <span class={css.price} data-name="lablel_gold">
                <Coins size={24} aria-label="金币" />
                {gift?.price ?? '--'}
              </span>
            </Tap>
          );
        })}
      </div>
    );
  }
}

/** The gifts alone, outside games. */
export class UIGiftGive extends GiftChooser<GiftTarget> {
  render() {
    return (
      <Dialog wide title="赠送礼物" onClose={() => this.close()} onTapOutside={() => this.close()}>
        {this.renderGifts()}
      </Dialog>
    );
  }
}

/** The card of another player in a game. */
export class UIGiftHead extends GiftChooser<GiftHeadData> {
  /**
   * Until the details arrive, or if they fail to, the card shows '…' for the name and '--' for
   * both balances.
   */
  @observable private player: PlayerRecord | undefined = undefined;

  override onLoadCompleted(): void {
    // Starts loading the gift list; without this call no price would appear and no tap would send
    // a gift. The player's details are requested without waiting for it.
    super.onLoadCompleted();
    void this.loadPlayer();
  }

  /**
   * This request is not wrapped in `telling` as the gift list is, so a failed reply is handed to
   * `tellFailure` here.
   */
  private async loadPlayer(): Promise<void> {
    this.player = undefined;
    const reply = await this.own(LHttpAPI.getPlayerDetail_API(this.data.playerId));
    if (reply.ok) this.player = reply.data;
    else tellFailure(reply);
  }

  render() {
    const { player } = this;
    const { gt, infoCall } = this.data;
    return (
      <Dialog wide onTapOutside={() => this.close()}>
        <div class={css.card}>
          <Avatar
            name="img_header"
            src={player?.avatar}
            nickName={player?.nickName}
            frame={player?.props?.avatarBox}
            size={104}
          />
          <div class={css.who}>
            <Text name="label_name" bold clip>
              {player?.nickName ?? '…'}
            </Text>
            <div class={css.balances}>
              <CurrencyChip name="label_gold" currency="gold" amount={player?.goldCoin ?? '--'} />
              <CurrencyChip name="label_diamond" currency="diamond" amount={player?.diamond ?? '--'} />
            </div>
          </div>
          {gt !== GameGt.MATCH && infoCall && (
            <Button name="btn_info" variant="light" small onTap={() => this.closeAfter(infoCall)}>
              资料
            </Button>
          )}
        </div>
        {this.renderGifts()}
      </Dialog>
    );
  }
}
