import { DVersion } from '#core/config/build.ts';
import { Dispatcher, VEKU_EVENT } from '#core/events.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export class RemindDialog extends Screen {
  private onConfirm(): void {
    // Closed first: the partner edition answers the event with a new search in the same group.
    uicenter.clearGroup(uiCreateGroup.match);
    if (DVersion.checkIsVekuSpecail()) Dispatcher.dispatch(VEKU_EVENT.GAME_AGAIN);
  }

  render() {
    return (
      <Question agree={{ name: 'btn_confirm', onTap: () => this.onConfirm() }}>找不到合适的对手，请再试试</Question>
    );
  }
}
