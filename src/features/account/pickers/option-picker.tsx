/*
 * Shows a list of texts on one wheel and passes the chosen one to `callBack` on confirmation. The
 * wheel lives as long as the screen and is refilled on each load.
 */
import { Screen } from '#ui/screen.ts';
import { LoopScrollView, Wheel } from '#ui/widgets/wheel.tsx';
import { PickerSheet } from './picker-sheet.tsx';

export interface OptionPickerData {
  array: readonly string[];
  callBack: (text: string) => unknown;
}

const SLOTS = 7;
/** The wheel opens full, with its first option in the top slot. */
const FIRST_CHOICE = (SLOTS - 1) / 2;

export class UIScrollSelector extends Screen<OptionPickerData> {
  private readonly wheel = new LoopScrollView();

  override onLoadCompleted({ array }: OptionPickerData): void {
    // With 7 slots the middle is index 3, which puts option 0 on top; a list of two starts on its
    // last option, index 1.
    this.wheel.refreshBindData(array, Math.min(FIRST_CHOICE, array.length - 1));
  }

  render() {
    const confirm = () => this.closeAfter(() => this.data.callBack(this.wheel.getCurrentData() ?? ''));
    return (
      <PickerSheet title="请选择" onConfirm={confirm} onClose={() => this.close()}>
        <Wheel name="panel_options" of={this.wheel} label="选项" slots={SLOTS} />
      </PickerSheet>
    );
  }
}
