/*
 * Gives the club screens their common music and a common form dialog. FormDialog keeps the title,
 * class and content for itself and passes the two handlers on to the pair of buttons, which can
 * also be used without the dialog.
 */
import type { ComponentChildren } from 'preact';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column } from '#ui/kit/layout.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

/** Every club screen but the game's plays the hall's music. */
export abstract class ClubScreen<Data> extends Screen<Data> {
  override bgmType(): BgmType {
    return BgmType.hall;
  }
}

interface FormProps {
  title: string;
  onCancel: () => unknown;
  onConfirm: () => unknown;
  class?: string;
  children?: ComponentChildren;
}

export function CancelAndConfirm({ onCancel, onConfirm }: Pick<FormProps, 'onCancel' | 'onConfirm'>) {
  return (
    <>
      <Button name="btn_cancel" variant="secondary" onTap={onCancel}>
        取消
      </Button>
      <Button name="btn_agree" onTap={onConfirm}>
        确认
      </Button>
    </>
  );
}

/**
 * Closing the dialog and tapping the cancel button both call onCancel, so a handler can't tell
 * them apart.
 */
export function FormDialog({ title, class: className, children, ...answers }: FormProps) {
  return (
    <Dialog wide class={className} title={title} onClose={answers.onCancel} actions={<CancelAndConfirm {...answers} />}>
      <Column gap={20}>{children}</Column>
    </Dialog>
  );
}
