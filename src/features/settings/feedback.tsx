/*
 * Collects a complaint or suggestion with a type, a text and up to three photos, and sends it. A
 * type name given as the screen's data fixes the type and hides the row for choosing one;
 * otherwise chooseType fills it in from the selector. send checks type and text, has
 * submitWithPhotos deal with the photos, and passes its results on to the request.
 */
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PhotoRow } from '#ui/widgets/photo-tiles.tsx';
import { sizeHint, UIAddPhoto } from '#ui/widgets/photos.ts';
import css from './settings.module.css';

const MAX_LENGTH = 200;
/**
 * send passes on exactly three photo arguments, so raising this number alone would not get a
 * fourth one sent.
 */
const MAX_PHOTOS = 3;

/**
 * Turns the displayed name into the number that is sent. It knows two names that the selector does
 * not offer, 澄思学堂 and 学习卡, which can still come in as a fixed type.
 */
const TYPE_NUMBERS: Partial<Record<string, number>> = {
  围棋: 1,
  象棋: 2,
  国际象棋: 3,
  澄思学堂: 4,
  赛事: 5,
  国际跳棋: 6,
  五子棋: 7,
  数独: 8,
  资讯: 9,
  学习卡: 10,
  直播: 11,
};

/**
 * Each name must also be a key of TYPE_NUMBERS, or send would answer the choice with the request
 * to pick a type.
 */
const OFFERED_TYPES = ['围棋', '象棋', '国际象棋', '国际跳棋', '五子棋', '数独', '赛事', '资讯', '直播'];

export class UIComplain extends Screen<string | undefined> {
  @observable private type = '';
  @observable private content = '';
  /** Kept from one showing to the next until they have been sent. */
  private readonly photos = new UIAddPhoto(MAX_PHOTOS);

  override onLoadCompleted(fixedType = ''): void {
    this.type = fixedType;
    this.content = '';
  }

  private chooseType(): void {
    uicenter.show('ScrollSelector', UILayer.sceneTop, {
      data: { array: OFFERED_TYPES, callBack: (type) => (this.type = type) },
    });
  }

  private async send(): Promise<void> {
    const { content, photos } = this;
    // No choice and an unknown name both give undefined here. The check below goes by truthiness,
    // so 0 could not serve as a type number.
    const gameType = TYPE_NUMBERS[this.type];
    if (!gameType) return uicenter.createWaitBox('请选择类型!');
    // Trimming is for this check only: blanks alone are refused, but the text goes out as typed.
    if (!content.trim()) return uicenter.createWaitBox('提交内容不能为空');
    // If fewer than three results come back, the remaining arguments are undefined.
    const reply = await this.busy(
      submitWithPhotos(photos.getDatas(), ([first, second, third]) =>
        telling(LHttpAPI.playerSuggesst_API(content, gameType, first, second, third)),
      ),
    );
    // After a failure the type, text and photos all stay, so the player can send again without
    // starting over.
    if (!reply.ok) return;
    uicenter.createWaitBox('反馈成功');
    // The photos outlive a showing, so without this the next complaint would begin with the ones
    // already sent.
    photos.reset();
    this.close();
  }

  render() {
    // The row depends on this.data and not on this.type, so it stays in place after a type has
    // been picked.
    return (
      <Page title="申诉/建议">
        {!this.data && (
          <Card flush>
            <Row
              name="box_type"
              title="反馈类型"
              value={<Text name="label_type">{this.type || '请选择类型'}</Text>}
              onTap={() => this.chooseType()}
            />
          </Card>
        )}
        <Card title="问题或建议">
          <Field
            name="input_content"
            label="问题或建议"
            placeholder="请写下您遇到的问题或宝贵建议"
            rows={6}
            maxLength={MAX_LENGTH}
            value={this.content}
            onInput={(text) => (this.content = text)}
          />
          <Text name="label_number" size="s" tone="soft" class={css.counter}>
            {this.content.length}/{MAX_LENGTH}
          </Text>
        </Card>
        <Card title="相关图片">
          <PhotoRow name="box_photo" of={this.photos} />
          <Text size="s" tone="soft">
            选填，最多{MAX_PHOTOS}张{sizeHint()}
          </Text>
        </Card>
        <Button name="btn_commit" block onTap={() => this.oneAtATime(() => this.send())}>
          提交
        </Button>
      </Page>
    );
  }
}
