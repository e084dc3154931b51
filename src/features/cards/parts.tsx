/*
 * Small pieces shared by the card screens: the name of a card, its large and small pictures, a
 * price and a call to a phone number. The pictures take their background from groundOf and their
 * caption or emblem from the kind.
 */
import type { ComponentChildren } from 'preact';
import { native } from '#core/native/native.ts';
import { GameKind, isPlayableKind } from '#protocol/kinds.ts';
import type { CardKind } from '#protocol/replies/cards.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { phoneOnly } from '#ui/phone-only.ts';
import css from './cards.module.css';

const CARD_NAMES: Partial<Record<GameKind, string>> = {
  [GameKind.go]: '枰澜围棋在线考核',
  [GameKind.cchess]: '枰澜象棋在线考核',
};

/**
 * A kind without an entry gives an empty name, so callers can draw the result directly.
 */
export const cardName = (kind: GameKind): string => CARD_NAMES[kind] ?? '';

export const dial = (number = ''): void => phoneOnly(() => native.callPhone(number));

/**
 * Any kind other than cchess gets the go colour, so a new kind needs its own case here.
 */
const groundOf = (kind: GameKind) => ({ '--ground': kind === GameKind.cchess ? 'var(--cchess)' : 'var(--go)' });

/** The card as the shops show it. */
export function CardFace({ kind }: { kind: CardKind }) {
  return (
    <span class={css.face} style={groundOf(kind)}>
      <span class={css.faceText}>
        <strong>学习卡</strong>
        {cardName(kind)}
        <small>在家考级 · 逐级晋升 · 通过即发证书</small>
      </span>
      <Emblem kind={kind} size={220} />
    </span>
  );
}

export function CardThumb({ kind }: { kind: GameKind }) {
  // Accepts a wider range of kinds than CardFace, so the emblem is left out for one that is not
  // playable and just the coloured ground remains.
  return (
    <span class={css.thumb} style={groundOf(kind)}>
      {isPlayableKind(kind) && <Emblem kind={kind} size={92} />}
    </span>
  );
}

/**
 * The name marks the inner span, so an element found by it holds the amount without the ¥ sign.
 */
export function Yuan({ name, children }: { name?: string; children: ComponentChildren }) {
  return (
    <span class={css.yuan}>
      <small>¥</small>
      <span data-name={name}>{children}</span>
    </span>
  );
}
