/*
 * Registers the five forum screens under the names used to show them, and adds to Screens the data
 * each name takes. Undefined marks a screen that is opened without data.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIBBSHall } from './hall.tsx';
import { UIBBSMyself } from './myself.tsx';
import { type PostData, UIBBSPost } from './post.tsx';
import { UIBBSSend } from './post-editor.tsx';
import { type ReplyData, UIBBSPostReply } from './reply-editor.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    BBSHall: undefined;
    BBSPost: PostData;
    BBSPostReply: ReplyData;
    BBSSend: undefined;
    BBSMyself: undefined;
  }
}

registerScreens({
  BBSHall: UIBBSHall,
  BBSPost: UIBBSPost,
  BBSPostReply: UIBBSPostReply,
  BBSSend: UIBBSSend,
  BBSMyself: UIBBSMyself,
});
