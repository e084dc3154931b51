/*
 * Collects a room number digit by digit in one observed field, which the cells above the keys
 * display. Completing it closes the dialog and passes the number to join.
 */
import { Delete } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { CGameMgr } from '#play/router.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { HallPanel } from '../hall-panel.ts';
import { CODE_LENGTH, RoomCode } from './room-code.tsx';
import css from './rooms.module.css';

/** Takes the number of a friend room and joins it. */
export abstract class RoomKeypad<Data = undefined> extends HallPanel<Data> {
  /**
   * Kept as text, so leading zeros survive; it never grows beyond CODE_LENGTH.
   */
  @observable private code = '';

  override onLoadCompleted(): void {
    this.code = '';
  }

  /**
   * A subclass can override this to join in another way; complete calls it only with a full
   * number.
   */
  protected join(code: string): void {
    void CGameMgr.startJoin(code, this.kind);
  }

  /**
   * A short number leaves the dialog open with a message, so the player can go on typing.
   */
  private complete(): void {
    if (this.code.length === CODE_LENGTH) this.closeAfter(() => this.join(this.code));
    else uicenter.createWaitBox('请输入正确的房间号！');
  }

  private digit(digit: string) {
    // The slice drops surplus digits: with 123456 entered, a further 7 leaves 123456.
    const type = () => (this.code = (this.code + digit).slice(0, CODE_LENGTH));
    return (
      <Tap key={digit} name={`btn_number${digit}`} quick onTap={type}>
        {digit}
      </Tap>
    );
  }

  /**
   * Zero is drawn apart from the other digits so that it falls between the delete and join keys.
   */
  render() {
    return (
      <Dialog title="加入房间" onClose={() => this.close()}>
        <p class={css.note}>请输入六位房间号</p>
        <RoomCode code={this.code} />
        <div class={css.keys}>
          {[...'123456789'].map((digit) => this.digit(digit))}
          <Tap name="btn_delete" label="删除" quick onTap={() => (this.code = this.code.slice(0, -1))}>
            <Delete size={46} strokeWidth={1.6} aria-hidden />
          </Tap>
          {this.digit('0')}
          <Tap name="btn_complete" class={css.complete} quick onTap={() => this.complete()}>
            加入
          </Tap>
        </div>
      </Dialog>
    );
  }
}
