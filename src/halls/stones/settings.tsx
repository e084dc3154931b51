/*
 * Adds the choice of showing move numbers to the settings dialog of go. It reads and writes
 * switches.go directly and keeps no state of its own.
 */
import { switches } from '#core/storage/switches.ts';
import { UIGameSetting } from '#play/dialogs/settings.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { BgmType } from '#ui/layers.ts';
import { SetupRow } from './time-rule.tsx';

const NUMBERS = [
  { value: true, name: 'check_show', label: '显示' },
  { value: false, name: 'check_unshow', label: '不显示' },
];

export class UIGoSetting extends UIGameSetting<{ ishideStep?: boolean } | undefined> {
  protected readonly colon = '：';
  protected readonly closesOutside = false;
  protected readonly chatSwitch = 'go';

  override bgmType(): BgmType {
    return BgmType.go;
  }

  protected override renderChoices() {
    const { showHand, setShowHand } = switches.go;
    // A tap on either box changes over, on the chosen one too.
    const flip = () => setShowHand(!showHand);
    // Without data the choice is shown. With ishideStep set the expression is false, which draws
    // nothing.
    return (
      !this.data?.ishideStep && (
        <SetupRow label="棋子手数">
          <RadioGroup label="棋子手数" options={NUMBERS} value={showHand} onChange={flip} />
        </SetupRow>
      )
    );
  }
}
