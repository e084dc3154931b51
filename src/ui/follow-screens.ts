import { stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { audio } from '#core/sound/audio.ts';
import { DUISetting } from './device.ts';
import { uiCreateGroup } from './layers.ts';
import { uicenter } from './uicenter.ts';

const COMPETITION_GROUPS = [uiCreateGroup.go, uiCreateGroup.cnchess, uiCreateGroup.chess];

/** Makes the stage, the phone and the music follow the top screen. */
export function followScreens(): void {
  const { events } = uicenter;
  events.on('music', audio, audio.playBgmType);
  events.on('orientation', uicenter, (mode) => {
    DUISetting.setScreen(mode);
    if (mode === 'horizontal') FNative.landscapeScreen();
    else FNative.verticalScreen();
  });
  events.on('changed', uicenter, () => {
    // The shell's video window floats above the page, and would cover the new top screen.
    if (!uicenter.getTopView(true)) return;
    FNative.hideVideoDialog();
    FNative.setVideoToogle('hide');
  });
  events.on('clearGroup', uicenter, (group) => {
    if (COMPETITION_GROUPS.includes(group)) stageBus.event(UI_EVENT.TEST_COMPTETITIONDETAIL, true);
  });
}
