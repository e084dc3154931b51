/*
 * Draws a game's settings as a list of labelled switches. `rows` reads the current values from the
 * shared `switches`, and each row carries the setter that writes its value back, so the dialog
 * holds no copy. A subclass picks the chat switch, the colon, the music and the closing behaviour,
 * and can add to the list or put further choices below it.
 */
import { Bell, Gift, type LucideIcon, MessageCircleOff, Music, Volume2 } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { type ChatSwitch, switches } from '#core/storage/switches.ts';
import { Switch } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Row } from '#ui/kit/layout.tsx';
import type { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import css from './dialogs.module.css';

/**
 * `render` looks up the member's name from its number to name the switch, so renaming a member
 * renames its control. The lookup also rules out a `const enum`.
 */
export enum settingType {
  bgMusic = 0,
  dropPiece = 1,
  promptBgm = 2,
  chatOff = 3,
  giftOff = 4,
}

export interface SettingRow {
  type: settingType;
  icon: LucideIcon;
  label: string;
  /**
   * The position of the switch, not whether the feature is on: for chat and gifts, on means
   * blocked.
   */
  isOpen: boolean;
  /**
   * Called detached from its row, so it must work without `this`.
   */
  set(on: boolean): void;
}

/** A game's settings. Each switch takes effect at once and is stored by `switches`. */
export abstract class UIGameSetting<Data = undefined> extends Screen<Data> {
  protected abstract readonly chatSwitch: ChatSwitch;
  protected abstract readonly colon: '：' | ':';
  /** Whether a tap beside the dialog closes it. */
  protected abstract readonly closesOutside: boolean;

  abstract override bgmType(): BgmType;

  protected rows(): SettingRow[] {
    const { sound, chat, gift } = switches;
    const { colon } = this;
    return [
      { type: settingType.bgMusic, icon: Music, label: `背景音乐${colon}`, isOpen: sound.bgm, set: sound.setBgm },
      {
        type: settingType.dropPiece,
        icon: Volume2,
        label: `落子音效${colon}`,
        isOpen: sound.piece,
        set: sound.setPiece,
      },
      { type: settingType.promptBgm, icon: Bell, label: `提示音效${colon}`, isOpen: sound.tip, set: sound.setTip },
      {
        type: settingType.chatOff,
        icon: MessageCircleOff,
        label: `屏蔽聊天提醒${colon}`,
        isOpen: chat[this.chatSwitch],
        // The wrapper adds which chat switch is meant, as `onChange` passes only the new position.
        set: (blocked) => chat.set(this.chatSwitch, blocked),
      },
      {
        type: settingType.giftOff,
        icon: Gift,
        label: '屏蔽礼物特效:',
        isOpen: !gift.effect,
        // Turned round on the way in and out: with effects on, the switch shows off, and switching
        // it on calls `setGiftEffect(false)`.
        set: (off) => gift.setGiftEffect(!off),
      },
    ];
  }

  /** What a game has to choose beyond its switches. */
  protected renderChoices(): ComponentChildren {
    return null;
  }

  render() {
    const close = () => this.close();
    return (
      <Dialog title="设置" onClose={close} onTapOutside={this.closesOutside ? close : undefined}>
        <div data-name="list_setting">
          {this.rows().map(({ type, icon, label, isOpen, set }) => (
            <Row key={type} class={css.setting} icon={icon} title={label}>
              <Switch name={settingType[type]} label={label} checked={isOpen} onChange={set} />
            </Row>
          ))}
        </div>
        {this.renderChoices()}
      </Dialog>
    );
  }
}
