import type { ConfirmJoinData } from '#play/online/dialogs.ts';
import { seekAfterLogin } from '#play/online/own-game.ts';
import { CGameMgr } from '#play/router.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './rooms.module.css';

/** The rules of a friend room, which the player who joins it agrees to or refuses, in every game. */
export class UIConfirmJoin extends Screen<ConfirmJoinData> {
  /** The game screen beneath leaves the room; closing only this would leave a board on which nothing happens. */
  override onBackPress(): void {
    uicenter.passBackKey(this);
  }

  /** The friend whose rules he was reading would wait in vain. */
  override letGo(): void {
    this.refuse();
  }

  private agree(): void {
    this.closeAfter(() => {
      CGameMgr.agreeJoin(this.data.gameKind);
      seekAfterLogin();
    });
  }

  private refuse(): void {
    const { gameKind, isInvite } = this.data;
    this.closeAfter(() => (isInvite ? CGameMgr.inviteRejectJoin(gameKind) : CGameMgr.rejectJoin(gameKind)));
  }

  render() {
    const [inviter, ...terms] = this.data.rules;
    const actions = (
      <>
        <Button name="btn_refuse" variant="secondary" onTap={() => this.refuse()}>
          拒绝
        </Button>
        <Button name="btn_agree" onTap={() => this.agree()}>
          同意
        </Button>
      </>
    );
    return (
      <Dialog title="对局邀请" onClose={() => this.refuse()} actions={actions}>
        <p class={css.inviter} data-name="label_title">
          {inviter}
        </p>
        <ul class={css.terms} data-name="label_desc">
          {terms.filter(Boolean).map((term) => (
            <li key={term}>{term}</li>
          ))}
        </ul>
      </Dialog>
    );
  }
}
