/*
 * Fits a puzzle's board, seats, prompt and buttons into the common game layout, with the kind
 * fixed to Go and the board kept square. A screen hands in the board model and its drawing
 * separately: the model decides whether moves are open and a confirm pad is due, and the drawing
 * is placed as it comes. Small helpers supply the seat rows, stone tags, opening prompt and the
 * user's own panel data.
 */
import type { ComponentChildren } from 'preact';
import { DUser } from '#core/user.ts';
import { BarButtons, type GameAction, GameHeader, GameLayout } from '#play/screen/layout.tsx';
import type { PanelPlayer } from '#play/screen/player-panel.tsx';
import { sideOf } from '#play/stones/board.tsx';
import { ConfirmPad } from '#play/stones/confirm-pad.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { GoColor } from '#rules/go/model.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import type { UIGoBoard } from '../board/go-board.ts';
import css from './puzzles.module.css';

interface PuzzleLayoutProps {
  /**
   * Has to be the board that `picture` draws, since the confirm pad acts on this one.
   */
  board: UIGoBoard;
  /** The board, as this screen draws it. */
  picture: ComponentChildren;
  title: string;
  leading?: ComponentChildren;
  trailing?: ComponentChildren;
  /** What the player is to do. */
  task?: ComponentChildren;
  top?: ComponentChildren;
  bottom?: ComponentChildren;
  footnote?: ComponentChildren;
  actions: readonly GameAction[];
  children?: ComponentChildren;
}

/** The play screen of a level, of capture go, of a contest and of a single problem. */
export function PuzzleLayout(props: PuzzleLayoutProps) {
  // Without a task the banner gets the empty value itself, not an empty styled box.
  const { board, picture, title, leading, trailing, task, top, bottom, footnote, actions, children } = props;
  return (
    <GameLayout
      kind={GameKind.go}
      header={<GameHeader title={title} leading={leading} trailing={trailing} />}
      banner={task && <div class={css.task}>{task}</div>}
      top={top}
      bottom={bottom}
      boardAspect={1}
      board={picture}
      canMove={board.canPlay}
      keys={footnote}
      bar={
        <>
          {board.needConfirm && <ConfirmPad board={board} />}
          <BarButtons actions={actions} />
        </>
      }
    >
      {children}
    </GameLayout>
  );
}

/** A player's panel, and his figures beside it. */
export function SeatRow({ children }: { children: ComponentChildren }) {
  return <div class={css.seat}>{children}</div>;
}

export function StoneTag({ color }: { color: GoColor }) {
  return <HeadGameTag kind={GameKind.go} color={sideOf(color)} size={38} />;
}

/**
 * Every colour but WHITE gives the prompt for Black.
 */
export const promptOf = (color: GoColor): string => (color === GoColor.WHITE ? '你执白，请先行' : '你执黑，请先行');

/**
 * Read from `DUser` at each call, so a new render picks up a changed name or rank.
 */
export function ownPlayer(): PanelPlayer {
  return { name: DUser.nickName, rank: DUser.goRank, avatar: DUser.avatar, frame: DUser.headBox };
}
