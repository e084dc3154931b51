/*
 * Writes a new post with a title and photos on top of the shared editor. Sending first uploads the
 * photos, then hands their addresses, joined into one string, to the base class, which makes the
 * request through `request` and uses `ownList` and `isThis` if the answer is lost.
 */
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import { uploadPhotos } from '#net/upload/upload-photo.ts';
import { writePhotoList } from '#protocol/forum-photos.ts';
import {
  type DBBSPageItem,
  type DBBSReply,
  EBBSMyself,
  MAX_POST_PHOTOS,
  MAX_TEXT_NUM,
  MAX_TITLE_NUM,
} from '#protocol/replies/forum.ts';
import { Field } from '#ui/kit/field.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { PhotoRow } from '#ui/widgets/photo-tiles.tsx';
import { sizeHint, UIAddPhoto } from '#ui/widgets/photos.ts';
import { ForumEditor } from './editor.tsx';
import css from './forum.module.css';
import { DBBSPublish } from './requests.ts';

export class UIBBSSend extends ForumEditor {
  protected readonly form = {
    heading: '发帖',
    action: '发布',
    placeholder: `分享你的解题心得或疑问（${MAX_TEXT_NUM}字以内）`,
    maxLength: MAX_TEXT_NUM,
    hasCounter: false,
    leaveWarning: '是否离开?\n离开后将不保存已输入的内容',
  };
  @observable private title = '';
  /**
   * Lives as long as the screen, so it must be emptied at each opening, or the next post would
   * begin with the last one's photos.
   */
  private readonly photoComp = new UIAddPhoto(MAX_POST_PHOTOS);

  override onLoadCompleted() {
    super.onLoadCompleted();
    this.title = '';
    this.photoComp.reset();
  }

  protected readonly ownList = EBBSMyself.SEND;

  protected request(photos: string) {
    return DBBSPublish.getBBSPublish(this.text, this.title, photos);
  }

  /**
   * Title and text must both match; the photos are not compared.
   */
  protected isThis(row: DBBSPageItem | DBBSReply) {
    return row.title === this.title && row.content === this.text;
  }

  protected async send() {
    const upload = await this.busy(telling(uploadPhotos(this.photoComp.getDatas())));
    // After a failed upload nothing is posted. Either failure leaves the editor open with its
    // contents, ready for another try.
    if (!upload.ok || !(await this.hasArrived(writePhotoList(upload.data)))) return;
    uicenter.createWaitBox('发布成功');
    this.leave();
  }

  /**
   * Runs without a question after a successful post, but only after the warning when the player
   * goes back.
   */
  protected leave() {
    this.close();
  }

  protected override renderAbove() {
    return (
      <Field
        name="input_title"
        label="标题"
        boxed
        placeholder={`标题（${MAX_TITLE_NUM}字以内）`}
        maxLength={MAX_TITLE_NUM}
        value={this.title}
        onInput={(title) => (this.title = title.slice(0, MAX_TITLE_NUM))}
      />
    );
  }

  protected override renderBelow() {
    return (
      <>
        <PhotoRow name="box_photo" of={this.photoComp} width={146} />
        <p class={css.hint}>{`最多${MAX_POST_PHOTOS}张图片${sizeHint()}`}</p>
      </>
    );
  }
}
