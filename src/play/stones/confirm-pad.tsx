import { useComputed } from '@preact/signals';
import { ChevronDown, ChevronLeft, ChevronRight, ChevronUp, X } from 'lucide-preact';
import { Button, IconButton } from '#ui/kit/button.tsx';
import type { StoneTable } from './stone-table.ts';
import css from './stones.module.css';

const ARROWS = [
  { name: 'btn_pad_left', icon: ChevronLeft, label: '左移', dx: -1, dy: 0 },
  { name: 'btn_pad_up', icon: ChevronUp, label: '上移', dx: 0, dy: -1 },
  { name: 'btn_pad_down', icon: ChevronDown, label: '下移', dx: 0, dy: 1 },
  { name: 'btn_pad_right', icon: ChevronRight, label: '右移', dx: 1, dy: 0 },
];

interface PadProps {
  board: StoneTable;
  caption?: string;
  /** For a screen that plays `selectPos` itself. */
  onConfirm?: () => void;
}

/**
 * Nudges the cursor and confirms it. It stands first in a game screen's bar, and takes the place of the rest while
 * there is a cursor to confirm. Both stay in the page, since building them anew at every move would delay the stone.
 */
export function ConfirmPad({ board, caption = '落子', onConfirm = () => board.confirmChoicePos() }: PadProps) {
  const isOpen = useComputed(() => board.selectPos !== undefined && !board.choiced);
  return (
    <div class={css.pad} data-name="box_confirm" data-open={isOpen}>
      <IconButton name="btn_pad_cancel" icon={X} label="取消" onTap={() => board.hideChoice()} />
      {ARROWS.map(({ dx, dy, ...arrow }) => (
        <IconButton key={arrow.name} {...arrow} class={css.arrow} quick onTap={() => board.moveChoicePos(dx, dy)} />
      ))}
      <Button name="btn_pad_confirm" class={css.confirm} quick onTap={onConfirm}>
        {caption}
      </Button>
    </div>
  );
}
