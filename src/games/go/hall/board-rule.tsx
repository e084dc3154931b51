/*
 * Holds and draws the choice of board, colour and handicap for a game the player sets up.
 * `BoardRuleRows` passes each change to `BoardRuleChoice`, whose observable fields redraw the
 * rows, and `rule` turns the choice into the values for the request. The handicap is kept as a row
 * of `HANDICAPS`, so it must stay within the rows that the board allows.
 */
import { observable } from '#engine/observable.ts';
import { RowStepper, SetupRow } from '#halls/stones/time-rule.tsx';
import { DRAWN_COLOR, ServerColor } from '#protocol/game.ts';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { HANDICAPS } from '../labels.ts';

type BoardSize = 19 | 13 | 9;
type ColorChoice = ServerColor | typeof DRAWN_COLOR;

/**
 * Counts rows from the top of `HANDICAPS`, the row without stones included: 5 rows on the 9-line
 * board are indexes 0 to 4.
 */
const HANDICAP_ROWS: Record<BoardSize, number> = { 19: 10, 13: 6, 9: 5 };

const BOARDS = ([19, 13, 9] as const).map((value) => ({ value, name: `check_${value}`, label: `${value}路` }));

const COLORS = [
  { value: DRAWN_COLOR, name: 'check_random', label: '猜先' },
  { value: ServerColor.Black, name: 'check_black', label: '执黑' },
  { value: ServerColor.White, name: 'check_white', label: '执白' },
] as const;

/** Board, colour and handicap of a game that the player sets up. A drawn colour allows no handicap. */
export class BoardRuleChoice {
  @observable size: BoardSize = 19;
  @observable color: ColorChoice = DRAWN_COLOR;
  @observable handicapIdx = 0;

  /** Whether a handicap outlasts a change of board, where the new board takes it. */
  constructor(private readonly keepsHandicap: boolean) {}

  get handicaps() {
    return HANDICAPS.slice(0, HANDICAP_ROWS[this.size]);
  }

  get rule() {
    // Stones and `km` come from the same row, so they cannot disagree. A row that does not exist
    // gives 0 for both.
    const { hadicap = 0, komi = 0 } = HANDICAPS[this.handicapIdx] ?? {};
    return { bs: this.size, c: this.color, ha: hadicap, km: komi };
  }

  chooseSize(size: BoardSize): void {
    this.size = size;
    // Row 5 falls back to 0 on the 9-line board, as 5 >= 5, but survives on the 13-line board, as
    // 5 < 6.
    if (!this.keepsHandicap || this.handicapIdx >= HANDICAP_ROWS[size]) this.handicapIdx = 0;
  }

  chooseColor(color: ColorChoice): void {
    this.color = color;
    // The stepper is disabled for a drawn colour, so a handicap left from before could not be
    // taken back by hand.
    if (color === DRAWN_COLOR) this.handicapIdx = 0;
  }
}

export function BoardRuleRows({ of: choice }: { of: BoardRuleChoice }) {
  return (
    <>
      <SetupRow label="棋盘">
        <RadioGroup label="棋盘" options={BOARDS} value={choice.size} onChange={(size) => choice.chooseSize(size)} />
      </SetupRow>
      <SetupRow label="执子">
        <RadioGroup<ColorChoice>
          label="执子"
          options={COLORS}
          value={choice.color}
          onChange={(color) => choice.chooseColor(color)}
        />
      </SetupRow>
      <RowStepper
        name="label_give_up"
        label="让子贴目"
        rows={choice.handicaps.map(({ showName }) => ({ label: showName }))}
        value={choice.handicapIdx}
        disabled={choice.color === DRAWN_COLOR}
        onChange={(row) => (choice.handicapIdx = row)}
      />
    </>
  );
}
