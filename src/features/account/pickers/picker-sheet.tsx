/*
 * Frames the wheels of a picker in a sheet with a confirm button. Title and `onClose` pass on to
 * `Sheet`, while confirming just calls `onConfirm` and leaves the closing to the picker.
 */
import type { ComponentChildren } from 'preact';
import { Button } from '#ui/kit/button.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Line } from '#ui/kit/layout.tsx';

interface PickerSheetProps {
  title: string;
  onConfirm: () => unknown;
  onClose: () => unknown;
  /** The wheels. */
  children: ComponentChildren;
}

export function PickerSheet({ onConfirm, children, ...sheet }: PickerSheetProps) {
  return (
    <Sheet
      {...sheet}
      actions={
        <Button name="btn_confirm" onTap={onConfirm}>
          确定
        </Button>
      }
    >
      <Line>{children}</Line>
    </Sheet>
  );
}
