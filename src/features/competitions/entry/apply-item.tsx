/*
 * Draws one field of the entry form and writes what the player enters straight back into the field
 * object. The field's control type picks the widget: region picker, photo row, radio group, text
 * input or consent box. Text inputs also tell the shared keyboard which layout they want, and
 * report to the form when they lose the focus.
 */
import { DApp } from '#core/config/build.ts';
import type { UIKeyBoardType } from '#core/native/values.ts';
import { FString } from '#core/text/text.ts';
import { DMatchEntryFormType, EntrantSex } from '#protocol/competitions.ts';
import { CheckBox, RadioGroup } from '#ui/kit/choice.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Line, Text } from '#ui/kit/layout.tsx';
import { PageLink } from '#ui/widgets/agreement.tsx';
import type { Keyboard } from '#ui/widgets/keyboard.ts';
import { PhotoRow } from '#ui/widgets/photo-tiles.tsx';
import { sizeHint } from '#ui/widgets/photos.ts';
import { RegionField } from '#ui/widgets/region-field.tsx';
import css from './entry.module.css';
import { type FormField, MOST_PHOTOS } from './field.ts';

const { PHONE, PHOTO, SELECT, INVITE, CHECKOUT } = DMatchEntryFormType;

const AGREEMENT = '枰澜平台代收款服务协议';
const SEXES = [
  { value: EntrantSex.men, label: '男' },
  { value: EntrantSex.women, label: '女' },
];
/**
 * Types not listed here get the default keyboard.
 */
const KEYBOARDS: Partial<Record<DMatchEntryFormType, UIKeyBoardType>> = {
  [INVITE]: 'ascii',
  [PHONE]: 'number_punctuation',
};

interface ItemProps {
  field: FormField;
  keyboard: Keyboard;
  /**
   * Called for text inputs alone; the other widgets do not report being left.
   */
  onLeave: () => unknown;
}

function Control({ field, keyboard, onLeave, title }: ItemProps & { title: string }) {
  const { record, control, region } = field;
  // Comes first, so a field with a region shows the picker whatever its control type is.
  if (region) return <RegionField region={region} />;
  if (control === PHOTO) return <PhotoRow of={field.photos} width={150} />;
  if (control === SELECT)
    return <RadioGroup label={title} options={SEXES} value={field.sex} onChange={(sex) => (field.sex = sex)} />;
  // The layout follows the record's type, while the digit filter below follows the control, so the
  // two can differ for one field.
  const { onFocus, onBlur } = keyboard.wants(KEYBOARDS[record.type] ?? 'default');
  // Only an explicit false in `editAble` locks the input; a missing value leaves it open.
  return (
    <Field
      name={`input_${record.name}`}
      label={title}
      placeholder={`请输入${title}`}
      boxed
      value={field.text}
      disabled={record.editAble === false}
      {...(control === PHONE && { allow: /\d/, inputMode: 'numeric' })}
      onInput={(text) => (field.text = text)}
      onFocus={onFocus}
      onBlur={() => {
        // The keyboard's own handler runs first, since `onLeave` may open a question over the
        // form.
        onBlur();
        onLeave();
      }}
    />
  );
}

export function UICompetitionApplyItem(props: ItemProps) {
  const { field } = props;
  const { content, required, link, tip } = field.record;
  // The consent row returns early because it has no title, star or hint. The record's `link` only
  // decides whether the agreement can be opened; the address comes from the app's settings.
  if (field.control === CHECKOUT) {
    return (
      <Line class={css.consent} wrap>
        <CheckBox name="checkbox_rule" checked={field.consent} onChange={(consent) => (field.consent = consent)}>
          我已阅读并同意
        </CheckBox>
        {link ? (
          <PageLink name="label_agreement" url={DApp.urlPayRule}>
            {AGREEMENT}
          </PageLink>
        ) : (
          AGREEMENT
        )}
      </Line>
    );
  }
  // The shortened title also serves as the label and the placeholder of the control.
  const title = FString.omitLongStr(content, 9, 8);
  return (
    <div class={css.item} data-name="item_field">
      <Text bold>
        {title}
        {required === 1 && <span class={css.star}> *</span>}
      </Text>
      <Control {...props} title={title} />
      {field.control === PHOTO && (
        <Text size="s" tone="soft">
          {`最多${MOST_PHOTOS}张${sizeHint()}`}
        </Text>
      )}
      {field.control === INVITE && tip && (
        <Text size="s" tone="soft">
          {tip}
        </Text>
      )}
    </div>
  );
}
