import type { ReadonlySignal } from '@preact/signals';
import { Eye } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { CSkinMgr } from '#core/skins.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { IconButton, type IconButtonProps, Tap } from '#ui/kit/button.tsx';
import { Scrim, Sheet } from '#ui/kit/dialog.tsx';
import { Page } from '#ui/kit/page.tsx';
import css from './layout.module.css';
import { TitleScroller } from './title-scroller.tsx';

interface GameHeaderProps {
  title: string;
  /** The width beyond which the title scrolls, if something wider than a button stands beside it. */
  titleRoom?: number;
  /** As a signal, a move or a step redraws nothing else. */
  step?: number | ReadonlySignal<number>;
  /** Short facts after the move number: the game of a match, the komi. */
  notes?: readonly string[];
  viewCount?: number;
  leading?: ComponentChildren;
  trailing?: ComponentChildren;
}

export function GameHeader({ title, titleRoom, step, notes = [], viewCount, leading, trailing }: GameHeaderProps) {
  return (
    <header class={css.header}>
      <div>{leading}</div>
      <div class={css.heading}>
        <TitleScroller text={title} room={titleRoom} />
        <div class={css.facts}>
          {step !== undefined && <span data-name="label_current_hand">第{step}手</span>}
          {notes.map((note) => (
            <span key={note}>{note}</span>
          ))}
          {viewCount !== undefined && (
            <span data-name="label_count">
              <Eye size={26} aria-label="观战人数" />
              {viewCount}
            </span>
          )}
        </div>
      </div>
      <div>{trailing}</div>
    </header>
  );
}

interface GameLayoutProps {
  kind: PlayableKind;
  /** The board style whose ground is drawn, in place of the player's own. */
  skin?: string;
  header: ComponentChildren;
  /** Between the header and the table: a result, a notice. */
  banner?: ComponentChildren;
  top: ComponentChildren;
  bottom: ComponentChildren;
  /** The board's width over its height. The board gets the largest such box that fits, and fills it. */
  boardAspect: number;
  board: ComponentChildren;
  /** As a signal, a change of turn redraws nothing else. */
  canMove: boolean | ReadonlySignal<boolean>;
  /** Between the table and the bar: a number pad. */
  keys?: ComponentChildren;
  bar: ComponentChildren;
  onPointerDown?: (event: PointerEvent) => void;
  /** Drawn over everything. */
  children?: ComponentChildren;
}

/** The places of a game screen: header, two players around the board, and the bar along the foot. */
export function GameLayout({
  kind,
  skin,
  header,
  banner,
  top,
  bottom,
  boardAspect,
  board,
  canMove,
  keys,
  bar,
  onPointerDown,
  children,
}: GameLayoutProps) {
  return (
    <div
      class={css.screen}
      onPointerDown={onPointerDown}
      style={{ '--teal-ground': CSkinMgr.getGameBgStyleSkin(kind, skin), '--aspect': boardAspect }}
    >
      <Page tone="teal" bare header={header}>
        {banner}
        <div class={css.table}>
          <div class={css.seat}>{top}</div>
          <div class={css.board} data-name="img_board" data-can-move={canMove}>
            {board}
          </div>
          <div class={css.seat}>{bottom}</div>
        </div>
        {keys && <div class={css.keys}>{keys}</div>}
        <nav class={css.bar} aria-label="对局操作">
          {bar}
        </nav>
      </Page>
      {children}
    </div>
  );
}

export function ResultTitle({ text }: { text: string }) {
  return (
    <p class={css.resultTitle} data-name="view_lookTitle">
      {text}
    </p>
  );
}

/** A button of the bar or the menu. */
export type GameAction = Pick<IconButtonProps, 'icon' | 'label' | 'disabled' | 'badge' | 'selected'> & {
  name: string;
  onTap: () => unknown;
};

export function BarButtons({ actions }: { actions: readonly GameAction[] }) {
  return (
    <>
      {actions.map((action) => (
        <IconButton key={action.name} captioned {...action} />
      ))}
    </>
  );
}

/** Choosing a row closes the menu. */
export function GameMenu({ rows, onClose }: { rows: readonly GameAction[]; onClose: () => void }) {
  const closing = (row: GameAction): GameAction => ({
    ...row,
    onTap() {
      onClose();
      row.onTap();
    },
  });
  return (
    <Sheet title="更多" onClose={onClose}>
      <div class={css.menu} style={{ '--columns': rows.length > 5 ? 3 : rows.length }} data-name="view_more">
        <BarButtons actions={rows.map(closing)} />
      </div>
    </Sheet>
  );
}

export function RulesBox({ lines, onClose }: { lines: readonly string[]; onClose: () => void }) {
  return (
    <Scrim clear onTap={onClose}>
      <Tap name="box_message_show" class={css.rules} onTap={onClose}>
        <b>对局规则</b>
        {lines.map((line) => (
          <span key={line}>{line}</span>
        ))}
      </Tap>
    </Scrim>
  );
}
