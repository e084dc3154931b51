/*
 * Builds dialogs in layers: a scrim covers the screen, a panel on it carries title, close button,
 * scrolling content and actions, and a question fills that panel with a message and its answers.
 * Nothing here remembers whether it is open. Taps go to the caller's handlers, and the dialog
 * disappears when the caller stops rendering it.
 */
import { X } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { useId, useLayoutEffect } from 'preact/hooks';
import { taps } from '#engine/taps.ts';
import { Button, IconButton } from './button.tsx';
import { cx } from './classes.ts';
import css from './dialog.module.css';
import { Outside } from './outside.tsx';
import { SCROLLS } from './scrolls.ts';

interface ScrimProps {
  /** A tap beside the content, and the back key. */
  onTap?: () => unknown;
  /** Catches touches without dimming. */
  clear?: boolean;
  class?: string;
  children?: ComponentChildren;
}

/** Covers what lies below and centres its content. */
export function Scrim({ onTap, clear, class: className, children }: ScrimProps) {
  // The empty dependency list makes this run once per scrim, when it is mounted and before the
  // browser paints, not on later renders.
  useLayoutEffect(() => taps.settle(), []);
  return (
    <div class={cx(css.scrim, !clear && css.dim, className)}>
      {onTap && <Outside name="btn_mask" class={css.outside} onTap={onTap} />}
      {children}
    </div>
  );
}

export interface DialogProps {
  title?: ComponentChildren;
  /** Gives it a close button. */
  onClose?: () => unknown;
  closeName?: string;
  onTapOutside?: () => unknown;
  /** The buttons along the foot. */
  actions?: ComponentChildren;
  wide?: boolean;
  class?: string;
  children?: ComponentChildren;
}

/**
 * Shared by the centred dialog and the sheet, which differ in the class they pass and in what a
 * tap outside does.
 */
function Panel({ title, onClose, closeName = 'btn_close', actions, class: className, children }: DialogProps) {
  // A generated id keeps two dialogs that are open together from being labelled by each other's
  // title.
  const titleId = useId();
  return (
    <div
      class={cx(css.panel, className)}
      role="dialog"
      aria-labelledby={title ? titleId : undefined}
      aria-label={title ? undefined : '对话框'}
    >
      {title && (
        <h2 id={titleId} class={css.title}>
          {title}
        </h2>
      )}
      {onClose && <IconButton name={closeName} class={css.close} icon={X} size={38} label="关闭" onTap={onClose} />}
      <div class={css.content} {...SCROLLS}>
        {children}
      </div>
      {actions && <div class={css.actions}>{actions}</div>}
    </div>
  );
}

export function Dialog(props: DialogProps) {
  // Only `onTapOutside` reaches the scrim. A dialog given just `onClose` has a close button, but a
  // tap beside it does nothing.
  return (
    <Scrim onTap={props.onTapOutside}>
      <Panel {...props} class={cx(css.dialog, props.wide && css.wide, props.class)} />
    </Scrim>
  );
}

/** A panel that rises from the foot of the screen. A tap above it closes it like its close button. */
export function Sheet(props: DialogProps) {
  // An `onTapOutside` replaces the closing tap rather than adding to it.
  return (
    <Scrim class={css.bottom} onTap={props.onTapOutside ?? props.onClose}>
      <Panel {...props} class={cx(css.sheet, props.class)} />
    </Scrim>
  );
}

export interface Answer {
  name?: string;
  text?: string;
  onTap: () => unknown;
}

interface QuestionProps extends Omit<DialogProps, 'actions'> {
  refuse?: Answer;
  agree: Answer;
  /**
   * Swaps only the emphasis of the two buttons; refuse stays on the left and agree on the right.
   */
  leftIsMain?: boolean;
}

/** A message with one or two answers. */
export function Question({ title = '提示', refuse, agree, leftIsMain, children, ...dialog }: QuestionProps) {
  // Each button falls back to its own name and text, so an answer needs no more than `onTap`.
  const actions = (
    <>
      {refuse && (
        <Button name={refuse.name ?? 'btn_refuse'} variant={leftIsMain ? 'primary' : 'secondary'} onTap={refuse.onTap}>
          {refuse.text ?? '取消'}
        </Button>
      )}
      <Button name={agree.name ?? 'btn_agree'} variant={leftIsMain ? 'secondary' : 'primary'} onTap={agree.onTap}>
        {agree.text ?? '确定'}
      </Button>
    </>
  );
  // Neither answer closes the dialog by itself; its `onTap` has to see to that.
  return (
    <Dialog {...dialog} title={title} actions={actions}>
      <div class={css.message} data-name="label_info">
        {children}
      </div>
    </Dialog>
  );
}
