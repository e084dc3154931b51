/*
 * Supplies the shared forum editor with what a reply needs: its texts, the request, and the test
 * by which a sent reply is recognised. Sending and leaving both end by reopening the post.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { type DBBSPageItem, type DBBSReply, EBBSMyself, MAX_CHAR_NUM } from '#protocol/replies/forum.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ForumEditor } from './editor.tsx';
import type { PostData } from './post.tsx';

export interface ReplyData {
  forumId: number;
  scene: PostData['scene'];
}

export class UIBBSPostReply extends ForumEditor<ReplyData> {
  protected readonly form = {
    heading: '回帖',
    action: '发送',
    placeholder: '友善交流，说说你的想法',
    maxLength: MAX_CHAR_NUM,
    hasCounter: true,
    leaveWarning: '离开后将不保存已输入的内容',
  };

  protected readonly ownList = EBBSMyself.POST;

  protected request() {
    return LHttpAPI.getBBSReply(this.text, this.data.forumId);
  }

  /**
   * Matches on the post and the exact text, since a reply being written has no id yet to compare.
   * Rows without a forumId are passed over.
   */
  protected isThis(row: DBBSPageItem | DBBSReply) {
    return 'forumId' in row && row.forumId === this.data.forumId && row.content === this.text;
  }

  protected async send() {
    // An empty text is never sent, and without arrival the editor stays open with its text.
    if (!this.text || !(await this.hasArrived())) return;
    uicenter.createWaitBox('回复成功');
    this.leave();
  }

  protected leave() {
    const { forumId: id, scene } = this.data;
    uicenter.show('BBSPost', UILayer.sceneTop, { data: { id, scene } });
    this.close();
  }
}
