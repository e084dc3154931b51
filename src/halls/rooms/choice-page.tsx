import { BookOpen, ChevronRight, type LucideIcon } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import type { PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { showRules } from '../frame/entries.ts';
import { gameColor } from '../frame/ground.ts';
import css from './choice.module.css';

export interface Choice {
  name: string;
  /** What its seal shows: a character or two, or an icon. */
  mark: string | LucideIcon;
  label: string;
  hint?: ComponentChildren;
  /** A control beside the card. */
  aside?: ComponentChildren;
  onTap: () => unknown;
}

interface ChoicePageProps {
  kind: PlayableKind;
  title: string;
  /** Gives the title bar a button for the game's rules. */
  rules?: boolean;
  choices: readonly Choice[];
}

/** A few large choices on the way from a hall into a game. */
export function ChoicePage({ kind, title, rules, choices }: ChoicePageProps) {
  const actions = rules && <IconButton name="btn_rule" icon={BookOpen} label="规则" onTap={() => showRules(kind)} />;
  return (
    <div style={gameColor(kind)}>
      <Page tone="teal" class={css.page} bodyClass={css.body} title={title} actions={actions}>
        <Emblem kind={kind} class={css.emblem} />
        {choices.map(({ name, mark: Mark, label, hint, aside, onTap }) => (
          <div key={name} class={css.row}>
            <Tap name={name} class={css.choice} onTap={onTap}>
              <span class={css.seal} aria-hidden="true">
                {typeof Mark === 'string' ? Mark : <Mark size={60} strokeWidth={1.6} />}
              </span>
              <span class={css.words}>
                <strong>{label}</strong>
                <small>{hint}</small>
              </span>
              <ChevronRight size={40} aria-hidden />
            </Tap>
            {aside}
          </div>
        ))}
      </Page>
    </div>
  );
}
