/*
 * Opens start-up screens with made-up data, keyed by their registered names, so that each can be
 * looked at without the chain that normally leads to it.
 */
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  // Without a `callBack`, an answer here only records a consent and closes the dialog.
  Agreement: () => uicenter.show('Agreement', UILayer.sceneTop, { data: {} }),
  OpenAdvertising: () =>
    uicenter.show('OpenAdvertising', UILayer.notice, { data: { id: 1, cover: '/local/opening/cover.svg' } }),
  UpdateVersion: () =>
    uicenter.show('UpdateVersion', UILayer.sceneTop, {
      data: { forceUpdate: false, message: '<p>1. 新增残局闯关</p><p>2. 复盘更流畅</p>', downloadUrl: '' },
    }),
  DownloadProgress: () =>
    uicenter.show('DownloadProgress', UILayer.sceneTop, {
      data: { icon: 'common/icon_pl.png', content: '枰澜平台app下载中...' },
    }),
};
