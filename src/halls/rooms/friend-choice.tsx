/*
 * Draws the page that leads into a friend room and leaves both actions to the subclass. A tap
 * first runs the recording step, then the subclass's create or join method.
 */
import { DoorOpen, HousePlus } from 'lucide-preact';
import { BoardPlay } from '#net/analytics/analytics-events.ts';
import { recordMatching } from '../frame/match.ts';
import { HallPanel } from '../hall-panel.ts';
import { ChoicePage } from './choice-page.tsx';

/** The two ways into a friend room. */
export abstract class FriendChoice<Data = undefined> extends HallPanel<Data> {
  protected abstract createRoom(): unknown;
  protected abstract joinRoom(): unknown;

  /**
   * A subclass can override this to record something else; both choices go through it.
   */
  protected recordChoice(): void {
    recordMatching(BoardPlay.friendRoom);
  }

  render() {
    // Returns a handler instead of running anything, so drawing the page records nothing.
    const recorded = (action: () => unknown) => () => {
      this.recordChoice();
      action();
    };
    const choices = [
      {
        name: 'btn_create_room',
        mark: HousePlus,
        label: '创建房间',
        hint: '定好规则，邀请好友入座',
        onTap: recorded(() => this.createRoom()),
      },
      {
        name: 'btn_join_room',
        mark: DoorOpen,
        label: '加入房间',
        hint: '输入好友的六位房间号',
        onTap: recorded(() => this.joinRoom()),
      },
    ];
    return <ChoicePage kind={this.kind} title="好友对战" choices={choices} />;
  }
}
