import type { ComponentChildren } from 'preact';
import css from './puzzles.module.css';

/** The strip above a puzzle's board. */
export function Facts({ children }: { children: ComponentChildren }) {
  return <div class={css.facts}>{children}</div>;
}

/** By the name of each label. */
export const factsOf = (texts: Readonly<Record<string, string>>) =>
  Object.entries(texts).map(([name, text]) => (
    <Fact key={name} name={name}>
      {text}
    </Fact>
  ));

export function Fact({ name, children }: { name: string; children: ComponentChildren }) {
  return (
    <span class={css.fact} data-name={name}>
      {children}
    </span>
  );
}
