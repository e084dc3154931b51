import { observable } from '#engine/observable.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { TapGuard } from '#halls/rooms/tap-guard.ts';
import { SetupRow, TimeRuleChoice, TimeSteppers } from '#halls/stones/time-rule.tsx';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GOBANG_SIZE, GobangRule } from '#rules/gobang/model.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { BgmType } from '#ui/layers.ts';
import { RULE_NAMES } from '../online/adapter.ts';

const RULES = [GobangRule.public, GobangRule.competition].map((value) => ({ value, label: RULE_NAMES[value] }));

/** The rules of a friend room. The choices stay for the next opening. */
export class UIGoBangCreateRoom extends HallPanel<{ friendId?: string } | undefined> {
  protected readonly kind = GameKind.gobang;
  @observable private gr = GobangRule.public;
  private readonly time = new TimeRuleChoice();
  private readonly guard = new TapGuard();

  private create(): void {
    if (!this.guard.passes()) return;
    const room = { t: this.kind, gt: GameGt.FRIEND, friendId: this.data?.friendId ?? '' };
    void CGameMgr.startCreate({ ...room, ...this.time.rule, bs: GOBANG_SIZE, gr: this.gr });
  }

  override bgmType(): BgmType {
    return BgmType.ignore;
  }

  render() {
    const create = (
      <Button name="btn_create_room" onTap={() => this.create()}>
        创建房间
      </Button>
    );
    return (
      <Dialog title="对局设置" wide onClose={() => this.close()} actions={create}>
        <SetupRow label="规则">
          <DropDown name="comb_rule" label="规则" options={RULES} value={this.gr} onChange={(gr) => (this.gr = gr)} />
        </SetupRow>
        <TimeSteppers of={this.time} />
      </Dialog>
    );
  }
}
