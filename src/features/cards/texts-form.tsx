import { observable } from '#engine/observable.ts';
import { Field, type FieldProps } from '#ui/kit/field.tsx';
import { uicenter } from '#ui/uicenter.ts';

/** The text fields of one form. */
export class TextsForm<Key extends string> {
  @observable texts: Readonly<Record<Key, string>>;

  constructor(private readonly blank: Readonly<Record<Key, string>>) {
    this.texts = blank;
  }

  reset(): void {
    this.texts = this.blank;
  }

  set(key: Key, text: string): void {
    this.texts = { ...this.texts, [key]: text };
  }

  /** Tells of the first of these fields that is empty. One whose complaint is `false` may be. */
  isFilled(complaints: readonly (readonly [Key, string | false])[]): boolean {
    const [, complaint] = complaints.find(([key, text]) => text && !this.texts[key]) ?? [];
    if (complaint) uicenter.createWaitBox(complaint);
    return !complaint;
  }

  field(key: Key, props: Omit<FieldProps, 'value' | 'onInput'>) {
    return <Field key={key} captioned {...props} value={this.texts[key]} onInput={(text) => this.set(key, text)} />;
  }
}
