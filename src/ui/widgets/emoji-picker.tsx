/*
 * Lays out a button for each skin that `getEmojiSkins` returns; a tap hands that skin's index, set
 * between two @ signs, to `addEmoji`, and what becomes of the code is up to the caller.
 */
import { Emoji } from '../art/emoji.tsx';
import { Tap } from '../kit/button.tsx';
import { cx } from '../kit/classes.ts';
import { getEmojiSkins } from '../rich/chat.ts';
import css from './emoji-picker.module.css';

interface EmojiPickerProps {
  /** Gets the emoji as it is written in chat text: `@7@`. */
  addEmoji: (code: string) => unknown;
  class?: string;
}

export function EmojiPicker({ addEmoji, class: className }: EmojiPickerProps) {
  return (
    <div class={cx(css.picker, className)} data-name="list_emoji">
      {getEmojiSkins().map(({ index }) => (
        <Tap key={index} name={`emoji_${index}`} label={`表情${index}`} onTap={() => addEmoji(`@${index}@`)}>
          <Emoji index={Number(index)} size={64} />
        </Tap>
      ))}
    </div>
  );
}
