/*
 * Provides the form for handing in a rank certificate, and the photo parts it is built on. A
 * subclass supplies the title, the wording, the rule about the photo and the request itself, while
 * the base class holds the inputs, checks them and runs the sending. sendWithPhoto uploads the
 * picture first, because the request needs its address, and both it and CertificatePhoto can be
 * used without the base class.
 */
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import type { ToldResult } from '#net/http/failure.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PhotoTile } from '#ui/widgets/photo-tiles.tsx';
import { type PhotoData, sizeHint, UIAddPhotoItem } from '#ui/widgets/photos.ts';

/** Uploads the photo, if there is one, and sends the form with its address. Tells of a failure; true for success. */
export async function sendWithPhoto(
  form: Screen<unknown>,
  photo: PhotoData | undefined,
  send: (address: string) => Promise<ToldResult>,
): Promise<boolean> {
  // Without a photo the list is empty and the address falls back to its default, so send still
  // runs. busy() is given the upload and the request as one promise.
  const reply = await form.busy(submitWithPhotos(photo ? [photo] : [], ([address = '']) => send(address)));
  return reply.ok;
}

/** The children stand beside the slot. */
export function CertificatePhoto({ of: photo, children }: { of: UIAddPhotoItem; children?: ComponentChildren }) {
  return (
    <Card title="段位证书" name="box_photo">
      <Line gap={50} align="start">
        <PhotoTile of={photo} width={200} label="上传证书" />
        {children}
      </Line>
      <Text size="s" tone="soft">
        请上传清晰、完整的证书照片{sizeHint()}
      </Text>
    </Card>
  );
}

export interface Holder {
  name: string;
  idCard: string;
  /**
   * The uploaded photo's address, or sendWithPhoto's default when there is no photo.
   */
  pic: string;
}

/** Hands in a rank certificate from elsewhere, with its holder's name and number. */
export abstract class UICertificateUpload<Data = undefined> extends QuietScreen<Data> {
  protected abstract readonly title: string;
  /** What the number of the holder's document is called. */
  protected abstract readonly numberLabel: string;
  /**
   * When false, the form may be sent without a picture; submit() then skips that check.
   */
  protected abstract readonly needsPhoto: boolean;
  @observable private holderName = '';
  @observable private idCard = '';
  private readonly photo = new UIAddPhotoItem();

  /**
   * A single filled input or a chosen photo is enough to count as work.
   */
  override get hasWork(): boolean {
    return !!(this.holderName || this.idCard || this.photo.photoData);
  }

  /** Stands above the inputs. */
  protected abstract heading(): ComponentChildren;
  protected abstract send(holder: Holder): Promise<ToldResult>;
  protected abstract onSent(): void;

  /**
   * Clears the inputs on every load, so that an instance opened again does not show the previous
   * holder's details.
   */
  override onLoadCompleted(): void {
    this.holderName = '';
    this.idCard = '';
    this.photo.reset();
  }

  private async submit(): Promise<void> {
    const { holderName: name, idCard, photo } = this;
    // The checks follow the order of the inputs on the page, and the first one that fails shows
    // its message and ends the attempt before anything is uploaded.
    if (!name) return uicenter.createWaitBox('请输入姓名');
    if (!idCard) return uicenter.createWaitBox(`请输入${this.numberLabel}`);
    if (this.needsPhoto && !photo.photoData) return uicenter.createWaitBox('请上传证书');
    // The failure has already been told, so the form simply stays open with its inputs kept for
    // another try.
    if (!(await sendWithPhoto(this, photo.photoData, (pic) => this.send({ name, idCard, pic })))) return;
    // The subclass hears of the success before the form closes.
    this.onSent();
    this.close();
    uicenter.createWaitBox('提交成功');
  }

  render() {
    // submit() waits for an upload and a request, so it runs through oneAtATime to keep a second
    // tap from sending the form twice.
    const submit = (
      <Button name="btn_apply" block onTap={() => this.oneAtATime(() => this.submit())}>
        提交审核
      </Button>
    );
    return (
      <Page title={this.title} backName="btn_cancel" footer={submit}>
        {this.heading()}
        <Card title="持证人">
          <Column gap={0}>
            <Field
              name="input_name"
              label="姓名"
              captioned
              placeholder="与证书上的姓名一致"
              value={this.holderName}
              onInput={(text) => (this.holderName = text)}
            />
            <Field
              name="input_idcard"
              label={this.numberLabel}
              captioned
              placeholder="只用于核验，不会公开"
              value={this.idCard}
              onInput={(text) => (this.idCard = text)}
            />
          </Column>
        </Card>
        <CertificatePhoto of={this.photo} />
      </Page>
    );
  }
}
