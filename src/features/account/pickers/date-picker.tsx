/*
 * Lets the player pick a date on three wheels and hands it over as text. Confirming reads the
 * wheels once and passes that text to `deliver`, which gives it to the caller's `callback`, to the
 * BIRTH_DAY_CHANGE event or to the profile field `birthday`.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { Wheel } from '#ui/widgets/wheel.tsx';
import { DateWheels } from './date-wheels.ts';
import { PickerSheet } from './picker-sheet.tsx';
import { type PickerData, ValuePicker } from './value-picker.ts';

export interface DatePickerData extends PickerData {
  callback?: (date: string) => unknown;
}

export class UIScrollView_Birthday extends ValuePicker<DatePickerData> {
  @observable private wheels = new DateWheels();

  override onLoadCompleted(): void {
    // Fresh wheels drop an earlier choice and read today's date again.
    this.wheels = new DateWheels();
  }

  private confirm(): Promise<void> {
    const birthday = this.wheels.text;
    const callback = this.data?.callback;
    const announce = () => Dispatcher.dispatch(UI_EVENT.BIRTH_DAY_CHANGE, birthday);
    // Stays undefined without a callback, so that `deliver` can go on to the event or the profile.
    return this.deliver(callback && (() => callback(birthday)), announce, { birthday });
  }

  render() {
    const { year, month, day } = this.wheels;
    return (
      <PickerSheet title="选择日期" onConfirm={() => this.confirm()} onClose={() => this.dismiss()}>
        <Wheel name="panel_year" of={year} label="年" />
        <Wheel name="panel_month" of={month} label="月" />
        <Wheel name="panel_day" of={day} label="日" />
      </PickerSheet>
    );
  }
}
