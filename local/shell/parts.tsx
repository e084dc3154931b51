/*
 * Supplies the building blocks of the phone's own surfaces: two dialog frames with a shared
 * header, and controls for choosing, typing and picking a file. What the user does is reported
 * through callbacks, so closing a surface is up to its owner. The only state kept here is the text
 * being typed into an Entry.
 */
import { X } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { useState } from 'preact/hooks';
import css from './phone.module.css';

interface SurfaceProps {
  title: string;
  onClose(): void;
  children: ComponentChildren;
}

function Header({ title, onClose }: Omit<SurfaceProps, 'children'>) {
  // The click event is not passed on: a close function from the overlay would take it for the
  // answer.
  return (
    <header class={css.header}>
      <h2>{title}</h2>
      <button type="button" aria-label="关闭" onClick={() => onClose()}>
        <X size={18} />
      </button>
    </header>
  );
}

export function Sheet({ title, onClose, children }: SurfaceProps) {
  return (
    <div class={css.scrim}>
      <section class={css.sheet} role="dialog" aria-label={title}>
        <Header title={title} onClose={onClose} />
        {children}
      </section>
    </div>
  );
}

export function FullScreen({ title, onClose, hidden, children }: SurfaceProps & { hidden?: boolean }) {
  // Hiding leaves the children mounted, so their state lasts until the surface is shown again.
  return (
    <section class={css.full} role="dialog" aria-label={title} hidden={hidden}>
      <Header title={title} onClose={onClose} />
      {children}
    </section>
  );
}

/** Buttons by their labels; the first is the main one. */
export function Choices({ of }: { of: Record<string, () => void> }) {
  // Buttons follow the order in which the labels were written, except that labels which are whole
  // numbers would come first. Labels also serve as keys.
  return (
    <div class={css.choices}>
      {Object.entries(of).map(([label, choose]) => (
        <button type="button" key={label} onClick={() => choose()}>
          {label}
        </button>
      ))}
    </div>
  );
}

interface EntryProps {
  label: string;
  action: string;
  initial?: string;
  onSubmit(text: string): void;
}

export function Entry({ label, action, initial = '', onSubmit }: EntryProps) {
  // The initial text counts on the first drawing only; a later change of it does not reach the
  // field.
  const [text, setText] = useState(initial);
  return (
    <form
      class={css.entry}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew, losing the
        // running app.
        event.preventDefault();
        // The field is required, so the browser holds back an empty one, but text made of blanks
        // gets through.
        onSubmit(text);
      }}
    >
      <label>
        {label}
        <input required value={text} onInput={(event) => setText(event.currentTarget.value)} />
      </label>
      <button type="submit">{action}</button>
    </form>
  );
}

export function FileChoice({ label, accept, onPick }: { label: string; accept?: string; onPick(file: File): void }) {
  return (
    <label class={css.file}>
      {label}
      <input
        type="file"
        accept={accept}
        onChange={(event) => {
          // The list may be empty when a choice is withdrawn, and then nothing is reported.
          const file = event.currentTarget.files?.[0];
          if (file) onPick(file);
        }}
      />
    </label>
  );
}
