/*
 * Draws a game's settings dialog as a list of switches. The rows are built from the shared
 * switches object as plain descriptors, and each becomes a labelled line with a Switch in it. The
 * setters go to the Switch as they are, so a tap writes straight to the shared object and the
 * panel holds no copy. A subclass has to name its chat switch and may lengthen the list.
 */
import { Bell, CircleDot, Gift, type LucideIcon, MessageCircleOff, Music } from 'lucide-preact';
import { type ChatSwitch, switches } from '#core/switches.ts';
import { Switch } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { HallPanel } from '../hall-panel.ts';

export interface SettingRow {
  /**
   * Serves as the row's key and as the switch's name, so it must differ between rows.
   */
  type: string;
  icon: LucideIcon;
  title: string;
  isOpen: boolean;
  set(on: boolean): void;
}

export abstract class SettingsPanel<Data = undefined> extends HallPanel<Data> {
  /** Some games share another game's switch. */
  protected abstract readonly chatSwitch: ChatSwitch;

  /** A game with further switches adds to these. */
  protected rows(): SettingRow[] {
    const { sound, chat, gift } = switches;
    // The setters are handed over without their object, so they have to work without `this`. The
    // gift row is inverted: while gift.effect is true its switch is off, and turning it on calls
    // setGiftEffect(false).
    return [
      { type: 'bgMusic', icon: Music, title: '背景音乐:', isOpen: sound.bgm, set: sound.setBgm },
      { type: 'dropPiece', icon: CircleDot, title: '落子音效:', isOpen: sound.piece, set: sound.setPiece },
      { type: 'promptBgm', icon: Bell, title: '提示音效:', isOpen: sound.tip, set: sound.setTip },
      {
        type: 'chatOff',
        icon: MessageCircleOff,
        title: '屏蔽聊天提醒:',
        isOpen: chat[this.chatSwitch],
        set: (on) => chat.set(this.chatSwitch, on),
      },
      { type: 'giftOff', icon: Gift, title: '屏蔽礼物特效:', isOpen: !gift.effect, set: (on) => gift.setGiftEffect(!on) },
    ];
  }

  render() {
    const close = () => this.close();
    return (
      <Dialog title="设置" onClose={close} onTapOutside={close}>
        <div>
          {this.rows().map(({ type, icon, title, isOpen, set }) => (
            <Row key={type} icon={icon} title={title}>
              <Switch name={type} label={title} checked={isOpen} onChange={set} />
            </Row>
          ))}
        </div>
      </Dialog>
    );
  }
}
