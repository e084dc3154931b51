/*
 * Offers the sudoku input settings as radio groups that read and write the stored switches
 * directly, so a choice takes effect without a separate save step.
 */
import { switches } from '#core/storage/switches.ts';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';

interface ChoiceProps {
  name: string;
  title: string;
  /** In the order of the stored values. */
  labels: readonly string[];
  value: number;
  onChange: (value: number) => void;
}

/**
 * A label's index is the value that gets stored: with optType 1 the second label, 先选数, is
 * selected. Reordering labels or inserting one in the middle would change the meaning of values
 * already saved.
 */
function Choice({ title, labels, ...group }: ChoiceProps) {
  return (
    <Column gap={10}>
      <Text size="s" tone="soft">
        {title}
      </Text>
      <RadioGroup {...group} label={title} options={labels.map((label, value) => ({ label, value }))} />
    </Column>
  );
}

export function InputChoices() {
  const { optType, setOptType, isNeed, setIsNeed } = switches.sudoku;
  return (
    <>
      <Choice
        name="radio_opt"
        title="填数顺序"
        labels={['先选格', '先选数', '自动']}
        value={optType}
        onChange={setOptType}
      />
      <Choice
        name="radio_need"
        title="填数确认"
        labels={['需要确认', '直接填入']}
        value={isNeed}
        onChange={setIsNeed}
      />
    </>
  );
}

/**
 * Kept apart from InputChoices so that a screen can show either without the other.
 */
export function PadChoice() {
  const { isNum, setIsNum } = switches.sudoku;
  return <Choice name="radio_num" title="数字键盘" labels={['单排', '双排']} value={isNum} onChange={setIsNum} />;
}
