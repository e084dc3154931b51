/*
 * Draws a day's puzzles as a list of slots, one for each difficulty, whether or not a puzzle is
 * set. The slots share one DaySlots object and pass its whole set of puzzles on when a game is
 * opened. A tap on a picture tells `onChoose` first and then opens the game, while the redo button
 * of a solved puzzle opens it with a third value, `true`, and does not call `onChoose`.
 */
import { Check, Feather, RotateCcw, Star } from 'lucide-preact';
import { DAILY_DIFFICULTIES, type DailyDifficulty } from '#protocol/replies/sudoku-daily.ts';
import { range } from '#rules/range.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import css from './daily.module.css';
import { type DaySlots, DIFFICULTY_NAMES, openDailyGame } from './day.ts';

/** The harder the puzzle, the fewer digits its picture gives away. */
const TOPICS: Record<DailyDifficulty, { tint: string; digits: string }> = {
  1: { tint: 'var(--jade)', digits: '492057816' },
  2: { tint: 'var(--sudoku)', digits: '276050408' },
  3: { tint: 'var(--gold-ink)', digits: '010307090' },
  4: { tint: 'var(--cinnabar)', digits: '600050004' },
  5: { tint: '#5b3a75', digits: '000090000' },
};

/**
 * Lays the digits out row by row in three columns, with '0' as a faint cell without a digit. Cells
 * are 26 wide and 29 apart from a margin of 8, so the last column ends at 8 + 58 + 26 = 92 and
 * leaves the same margin on the right. Cell 5, for example, sits at 66, 37. The colour is
 * `--tint`, which the slot around the picture sets.
 */
function TopicPicture({ digits }: { digits: string }) {
  return (
    <svg class={css.topic} viewBox="0 0 100 100" aria-hidden="true">
      <rect width="100" height="100" rx="14" fill="var(--tint)" />
      {Array.from(digits, (digit, cell) => (
        <g key={cell} transform={`translate(${8 + 29 * (cell % 3)} ${8 + 29 * Math.floor(cell / 3)})`}>
          <rect width="26" height="26" rx="5" fill="var(--card)" opacity={digit === '0' ? 0.28 : 1} />
          {digit !== '0' && (
            <text x="13" y="20" fill="var(--tint)" font-size="19" font-weight="700" text-anchor="middle">
              {digit}
            </text>
          )}
        </g>
      ))}
    </svg>
  );
}

interface SlotsProps {
  slots: DaySlots;
  /** Side by side, where the five share the page with something else. */
  compact?: boolean;
  /** Hears of a tap on a picture, also on that of an empty slot. */
  onChoose?: (difficulty: DailyDifficulty) => unknown;
}

function Slot({ slots, compact, onChoose, difficulty }: SlotsProps & { difficulty: DailyDifficulty }) {
  const { puzzles } = slots;
  const puzzle = puzzles[difficulty];
  // A status of 0 and a missing puzzle both count as unsolved, so an empty slot never gets the
  // tick or the redo button.
  const isSolved = !!puzzle?.answerStatus;
  const { tint, digits } = TOPICS[difficulty];
  // An empty slot is not held back here: `openDailyGame` is called for it as well, and has to cope
  // with a difficulty that has no puzzle.
  const open = () => {
    onChoose?.(difficulty);
    openDailyGame([difficulty, puzzles]);
  };
  // Only a puzzle still to be solved keeps its own colour; solved and empty slots are both muted.
  // They differ in the picture, since an empty slot is given nine zeros and so shows no digits,
  // and in the text '未布置' where the award would be.
  return (
    <li class={css.slot} style={{ '--tint': puzzle && !isSolved ? tint : 'var(--muted)' }} data-solved={isSolved}>
      <Tap name={`img_topic${difficulty}`} class={css.choice} onTap={open}>
        <TopicPicture digits={puzzle ? digits : '000000000'} />
        <span class={css.about}>
          <b>{DIFFICULTY_NAMES[difficulty]}</b>
          {!compact && (
            <span class={css.stars}>
              {range(difficulty).map((star) => (
                <Star key={star} size={26} aria-hidden />
              ))}
            </span>
          )}
        </span>
        {puzzle ? (
          <span class={css.award} data-name={`label_award${difficulty}`}>
            <Feather size={compact ? 24 : 32} aria-label="羽毛" />
            <span>{puzzle.awardNum}</span>
          </span>
        ) : (
          <span class={css.vacant}>未布置</span>
        )}
        {isSolved && <Check class={css.done} size={44} strokeWidth={3} aria-label="已完成" />}
      </Tap>
      {isSolved && (
        <Button
          name={`btn_restart${difficulty}`}
          class={css.restart}
          variant="secondary"
          small
          icon={compact ? undefined : RotateCcw}
          onTap={() => openDailyGame([difficulty, puzzles, true])}
        >
          重做
        </Button>
      )}
    </li>
  );
}

export function Slots(props: SlotsProps) {
  // The order of the slots is that of DAILY_DIFFICULTIES. `compact` does two things: it adds a
  // class here, and through the spread props it makes each slot drop its stars and shrink its
  // feather.
  return (
    <ol class={cx(css.slots, props.compact && css.compact)}>
      {DAILY_DIFFICULTIES.map((difficulty) => (
        <Slot key={difficulty} {...props} difficulty={difficulty} />
      ))}
    </ol>
  );
}
