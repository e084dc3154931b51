import type { Fields } from '#protocol/endpoints/endpoint.ts';
import { EAnimType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { updateProfile } from '../profile/update.ts';

export interface PickerData {
  /** Reports by event instead of changing the profile. */
  isNoUpLoad?: boolean;
}

/** A picker whose value goes to the caller's function, else to an event, else into the player's profile. */
export abstract class ValuePicker<Data extends PickerData> extends Screen<Data | undefined> {
  protected async deliver(call: (() => unknown) | undefined, announce: () => void, fields: Fields): Promise<void> {
    const report = call ?? (this.data?.isNoUpLoad ? announce : undefined);
    if (!report && !(await updateProfile(this, fields)).ok) return;
    this.close();
    report?.();
  }

  protected dismiss(): void {
    this.closeAnimated(EAnimType.bottom);
  }
}
