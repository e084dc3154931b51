import { Check, Eraser, Lightbulb, type LucideIcon, NotebookPen, PenLine, Trash2 } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { switches } from '#core/storage/switches.ts';
import { range } from '#rules/range.ts';
import { CONFIRM_TYPE, TOUCH_TYPE } from '#rules/sudoku/model.ts';
import { Badge } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UISudokuBoard } from './board.ts';
import css from './play-panel.module.css';
import { skinVariables } from './skin.ts';

export type Tool = 'btn_move' | 'btn_record' | 'btn_clear' | 'btn_tip' | 'btn_allclear';

const TOOLS: Record<Tool, { label: string; icon: LucideIcon; touchType?: TOUCH_TYPE }> = {
  btn_move: { label: '填数', icon: PenLine, touchType: TOUCH_TYPE.FILL_NUMBER },
  btn_record: { label: '笔记', icon: NotebookPen, touchType: TOUCH_TYPE.FILL_RECORD },
  btn_clear: { label: '擦除', icon: Eraser, touchType: TOUCH_TYPE.FILL_CLEAR },
  btn_tip: { label: '提示', icon: Lightbulb, touchType: TOUCH_TYPE.FILL_TIP },
  btn_allclear: { label: '清空', icon: Trash2 },
};

export const DUEL_TOOLS: readonly Tool[] = ['btn_move', 'btn_record'];
export const SOLO_TOOLS: readonly Tool[] = [...DUEL_TOOLS, 'btn_clear', 'btn_allclear'];

export interface PlayPanelProps {
  board: UISudokuBoard;
  tools?: readonly Tool[];
  /** Called once the player has agreed to clear everything. */
  onAllClear?: () => unknown;
  /** Asked before every number key and the confirm key; false swallows the press. */
  allowKey?: () => boolean;
  /** Takes the pad's place while the hint tool is on. */
  hintPanel?: ComponentChildren;
  /** Shown on the hint key. */
  hintCount?: number;
  /** Hears of a tool key after the board has. */
  onTool?: (name: Tool) => unknown;
  /** A board style in place of the player's own. */
  skin?: string;
  /** Something lies over the board. */
  covered?: boolean;
  class?: string;
}

function ToolKey({ name, board, onAllClear, onTool, hintCount = 0 }: PlayPanelProps & { name: Tool }) {
  const { label, icon: Icon, touchType } = TOOLS[name];
  const press = () => {
    if (!board.canPlay) return;
    if (touchType !== undefined) {
      board.input.selectTool(touchType);
      onTool?.(name);
      return;
    }
    // The game may end while the question stands.
    const rightCallBack = () => board.canPlay && onAllClear?.();
    uicenter.createSelectorBox2({ content: '确定清空所有的数字和笔记?', rightCallBack });
  };
  return (
    <Tap name={name} class={css.tool} selected={touchType === board.input.touchType} quick onTap={press}>
      <Icon size={32} aria-hidden />
      {label}
      {name === 'btn_tip' && <Badge name="label_tip_num" value={Math.max(0, hintCount)} corner />}
    </Tap>
  );
}

function NumberPad({ board, allowKey = () => true }: PlayPanelProps) {
  const { input, grid } = board;
  const confirms = input.confirmType === CONFIRM_TYPE.NEED;
  const keys = grid.digits + Number(confirms);
  return (
    <div
      class={cx(css.pad, input.touchType === TOUCH_TYPE.FILL_RECORD && css.noting)}
      style={{ '--keys': keys, '--half': Math.ceil(keys / 2) }}
      data-name="box_opt"
    >
      {range(grid.digits).map((place) => {
        const digit = place + 1;
        const press = () => allowKey() && input.selectOptIndex(digit);
        return (
          <Tap
            key={digit}
            name={`opt_${digit}`}
            class={css.key}
            selected={digit === input.selectNumber}
            quick
            onTap={press}
          >
            {digit}
          </Tap>
        );
      })}
      {confirms && (
        <Tap
          name="btn_confirm"
          class={cx(css.key, css.confirm)}
          label="确认"
          disabled={!input.confirmCell}
          quick
          onTap={() => allowKey() && input.confirm()}
        >
          <Check size={44} strokeWidth={3} aria-hidden />
        </Tap>
      )}
    </div>
  );
}

/** The tool keys and the number pad, for a dark ground. The pad has as many keys as the board's grid has digits. */
export function PlayPanel(props: PlayPanelProps) {
  const { board, tools = SOLO_TOOLS, hintPanel, skin, covered } = props;
  const isIdle = covered || !board.canPlay;
  return (
    <div
      class={cx(css.panel, switches.sudoku.isNum ? css.twoRows : css.oneRow, isIdle && css.idle, props.class)}
      inert={covered}
      style={skinVariables(skin)}
    >
      <div class={css.tools}>
        {tools.map((name) => (
          <ToolKey key={name} {...props} name={name} />
        ))}
      </div>
      {(board.input.touchType === TOUCH_TYPE.FILL_TIP && hintPanel) || <NumberPad {...props} />}
    </div>
  );
}
