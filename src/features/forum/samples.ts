/*
 * Opens the post screen and the reply editor with example data, both for post 2 as reached from
 * the hall.
 */
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const LESSON = 2;

export const samples: Samples = {
  BBSPost: () => uicenter.show('BBSPost', UILayer.sceneTop, { data: { id: LESSON, scene: 'hall' } }),
  BBSPostReply: () => uicenter.show('BBSPostReply', UILayer.sceneTop, { data: { forumId: LESSON, scene: 'hall' } }),
};
