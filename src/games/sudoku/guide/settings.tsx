/*
 * Builds the sudoku settings dialog on the shared game settings, and a smaller dialog that offers
 * the input choices alone. Both render the same InputChoices, so the choice is made through one
 * component wherever it appears.
 */
import { type SettingRow, settingType, UIGameSetting } from '#play/dialogs/settings.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { InputChoices, PadChoice } from './choices.tsx';

export class UISudokuSetting extends UIGameSetting {
  protected readonly colon = '：';
  protected readonly closesOutside = true;
  protected readonly chatSwitch = 'sudoku';

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  protected override rows(): SettingRow[] {
    // The dropPiece row is copied with a label about filling in numbers; the other rows pass
    // through as the base class built them, in the same order.
    return super.rows().map((row) => (row.type === settingType.dropPiece ? { ...row, label: '填数音效：' } : row));
  }

  protected override renderChoices() {
    return (
      <>
        <InputChoices />
        <PadChoice />
      </>
    );
  }
}

/** Shown once, after the guide. */
export class UIGuideOptSet extends Screen {
  render() {
    return (
      <Dialog
        title="选择操作方式"
        actions={
          <Button name="btn_save" onTap={() => this.close()}>
            保存
          </Button>
        }
      >
        <InputChoices />
        <Text size="s" tone="soft">
          “自动”以你先点的是格子还是数字为准。以后可以在设置中更改。
        </Text>
      </Dialog>
    );
  }
}
