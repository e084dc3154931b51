import { CircleHelp, Store } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { Dispatcher, SIGN_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { DWorkSignInfo } from '#net/activities/sign-in.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Line } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './activity.module.css';
import { ActivityPage, CoinLabel } from './activity-page.tsx';
import { CHILDREN, type Dress, type ExchangeDress, MOTHER, WORK } from './dresses.ts';
import { UIComSignDay } from './sign-day.tsx';
import { UIComSignDayNum } from './sign-day-num.tsx';

/** An activity's screen, opened with its id. */
abstract class ActivityHost extends Screen<Id> {
  protected abstract readonly dress: Dress;
  protected abstract readonly days: UIComSignDay;
  @observable private rulesShown = false;

  /** What stands above the days. */
  protected abstract renderHead(): ComponentChildren;

  override onLoadCompleted(): void {
    this.rulesShown = false;
    this.days.onLoadCompleted();
  }

  render() {
    const { title, slogan, rules } = this.dress;
    const hideRules = () => (this.rulesShown = false);
    const help = (
      <IconButton name="img_help" icon={CircleHelp} label="活动规则" onTap={() => (this.rulesShown = true)} />
    );
    return (
      <>
        <ActivityPage dress={this.dress} title={title} actions={help}>
          <h2 class={css.slogan}>{slogan}</h2>
          {this.renderHead()}
          {this.days.render()}
        </ActivityPage>
        {this.rulesShown && (
          <Dialog title="活动规则" closeName="btn_close_rule" onClose={hideRules} onTapOutside={hideRules}>
            {rules.map((rule, index) => (
              <p key={rule}>{`${index + 1}. ${rule}`}</p>
            ))}
          </Dialog>
        )}
      </>
    );
  }
}

export class UIWorkSign extends ActivityHost {
  protected readonly dress = WORK;
  protected readonly days = new UIComSignDay(this);
  private readonly cumulative = new UIComSignDayNum(this);

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    void this.cumulative.onLoadCompleted();
  }

  protected renderHead() {
    return this.cumulative.render();
  }
}

abstract class ExchangeHost extends ActivityHost {
  protected abstract override readonly dress: ExchangeDress;
  protected readonly days = new UIComSignDay(this, () => this.askBalance());
  @observable private balance: number | undefined;

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    this.balance = undefined;
    void this.askBalance();
    this.listen(Dispatcher, SIGN_EVENT.SIGN_GOLD_REFRESH, (balance) => {
      if (balance) this.balance = balance;
      else void this.askBalance();
    });
  }

  override close(): void {
    super.close();
    stageBus.event(UI_EVENT.REFRESH_HALL_ACTIVITY_POT);
  }

  private async askBalance(): Promise<void> {
    const reply = await this.own(DWorkSignInfo.reqGoldNum(this.data));
    if (reply.ok) this.balance = reply.data.surplus;
  }

  protected renderHead() {
    const { icon: Icon, goldName, shop } = this.dress;
    return (
      <>
        <div class={css.emblems} aria-hidden="true">
          {[96, 168, 96].map((size, place) => (
            <Icon key={place} size={size} strokeWidth={1.2} />
          ))}
        </div>
        <Line justify="space-between">
          <CoinLabel dress={this.dress}>{`${goldName}：${this.balance ?? ''}`}</CoinLabel>
          <Button
            name="btn_shop"
            variant="gold"
            icon={Store}
            onTap={() => uicenter.show(shop, UILayer.sceneTop, { data: this.data })}
          >
            兑换商店
          </Button>
        </Line>
      </>
    );
  }
}

export class UIChildrenSign extends ExchangeHost {
  protected readonly dress = CHILDREN;
}

export class UIMotherSign extends ExchangeHost {
  protected readonly dress = MOTHER;
}
