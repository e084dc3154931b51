/*
 * Collects an identity card number and photos of both card sides. `CardNumberField` picks its
 * input rules by card type and leaves the value with its caller, while `CardPhotos` holds the two
 * photo items that `CardPhotoBox` draws, so the box itself keeps no state.
 */
import { CardType } from '#protocol/replies/profile.ts';
import { Field } from '#ui/kit/field.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { PhotoTile } from '#ui/widgets/photo-tiles.tsx';
import { type PhotoData, sizeHint, UIAddPhotoItem } from '#ui/widgets/photos.ts';

/**
 * Merged into the input by `cardType`: a mainland number takes digits and X in either case, up to
 * 18 characters; the other type limits length alone, to 30.
 */
const NUMBER_RULES = {
  [CardType.mainland]: { allow: /[\dXx]/, maxLength: 18 },
  [CardType.other]: { maxLength: 30 },
};

export function CardNumberField({
  cardType,
  ...input
}: {
  cardType: CardType;
  value: string;
  onInput: (text: string) => unknown;
}) {
  return (
    <Field
      name="input_id_num"
      label="证件号码"
      captioned
      placeholder="请输入身份证号"
      autoComplete="off"
      {...NUMBER_RULES[cardType]}
      {...input}
    />
  );
}

/** Both sides of an identity card; `CardPhotoBox` draws them. */
export class CardPhotos {
  readonly front = new UIAddPhotoItem();
  readonly back = new UIAddPhotoItem();

  get fault(): string | undefined {
    if (!this.front.photoData) return '请上传身份证正面照';
    return this.back.photoData ? undefined : '请上传身份证反面照';
  }

  /**
   * A side without a photo is dropped, so one upload gives an array of length 1. Check `fault`
   * first where two are needed, front before back.
   */
  get both(): PhotoData[] {
    return [this.front, this.back].flatMap(({ photoData }) => photoData ?? []);
  }

  reset(): void {
    this.front.reset();
    this.back.reset();
  }
}

export function CardPhotoBox({ of: photos }: { of: CardPhotos }) {
  return (
    <Card name="box_photo" title="证件照片">
      <Line justify="space-around">
        <PhotoTile name="box_img_front" of={photos.front} width={296} height={188} label="身份证正面" />
        <PhotoTile name="box_img_back" of={photos.back} width={296} height={188} label="身份证反面" />
      </Line>
      <Text size="s" tone="soft">
        请保证边框完整、字迹清晰{sizeHint()}
      </Text>
    </Card>
  );
}
