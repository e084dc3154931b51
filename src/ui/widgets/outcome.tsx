import type { LucideIcon } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { cx } from '../kit/classes.ts';
import { Card } from '../kit/layout.tsx';
import css from './forms.module.css';

interface OutcomeProps {
  icon: LucideIcon;
  tone?: 'teal' | 'gold' | 'cinnabar';
  title: string;
  name?: string;
  iconName?: string;
  titleName?: string;
  children?: ComponentChildren;
}

/** Where a form has led, or where something stands: a seal, a heading and a few words. */
export function Outcome({ icon: Icon, tone = 'teal', title, name, iconName, titleName, children }: OutcomeProps) {
  return (
    <Card name={name} class={css.outcome}>
      <span class={cx(css.seal, css[tone])} data-name={iconName}>
        <Icon size={84} strokeWidth={1.6} aria-hidden />
      </span>
      <h2 data-name={titleName}>{title}</h2>
      {children}
    </Card>
  );
}
