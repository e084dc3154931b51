import { FNative, native } from '#core/native/native.ts';
import type { UIKeyBoardType } from '#core/native/values.ts';
import type { Owner } from '#engine/owner.ts';

/** Tells the shell, whenever it opens its keyboard, which kind the focused input wants. */
export class Keyboard {
  private wanted: UIKeyBoardType | undefined;

  attach(screen: Owner): void {
    this.wanted = undefined;
    screen.listen(native, 'keyboardEvent', () => this.wanted && FNative.setKeyBoardType(this.wanted));
  }

  /** Props for an input. */
  wants(type: UIKeyBoardType) {
    return { onFocus: () => (this.wanted = type), onBlur: () => (this.wanted = undefined) };
  }
}
