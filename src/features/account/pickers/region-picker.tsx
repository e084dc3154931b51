/*
 * Lets the player pick a province and one of its cities on two wheels. A turn of the province
 * wheel refills the city wheel, and confirming hands both names to `deliver`, as text for `call`,
 * as an event or as profile fields.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { LoopScrollView, Wheel } from '#ui/widgets/wheel.tsx';
import { PickerSheet } from './picker-sheet.tsx';
import { citiesOf, PROVINCES } from './regions.ts';
import { type PickerData, ValuePicker } from './value-picker.ts';

export interface RegionPickerData extends PickerData {
  /** Gets province and city, joined by "-". */
  call?: (region: string) => unknown;
}

/** Its wheels stay where the last showing left them. */
export class UIScrollView_City extends ValuePicker<RegionPickerData> {
  /**
   * Begins with the cities of the first province, to match the index 0 that `provinces` begins on.
   */
  private readonly cities = new LoopScrollView(citiesOf(PROVINCES[0]));
  private readonly provinces = new LoopScrollView(PROVINCES, 0, (index) =>
    this.cities.refreshBindData(citiesOf(PROVINCES[index])),
  );

  private confirm(): Promise<void> {
    // One object serves as the event's payload and as the profile's fields, so renaming a key
    // changes both.
    const place = { city: this.cities.getCurrentData() ?? '', province: this.provinces.getCurrentData() ?? '' };
    const call = this.data?.call;
    const announce = () => Dispatcher.dispatch(UI_EVENT.CITY_CHANGE, place);
    return this.deliver(call && (() => call(`${place.province}-${place.city}`)), announce, place);
  }

  render() {
    return (
      <PickerSheet title="选择地区" onConfirm={() => this.confirm()} onClose={() => this.dismiss()}>
        <Wheel name="panel_province" of={this.provinces} label="省份" />
        <Wheel name="panel_city" of={this.cities} label="城市" />
      </PickerSheet>
    );
  }
}
