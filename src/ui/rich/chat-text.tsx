import { Emoji } from '../art/emoji.tsx';
import { chatPieces } from './chat.ts';
import styles from './rich.module.css';

export interface RichTextItemProps {
  text: string;
  name?: string;
  /** Where lines wrap; a shorter text is only as wide as it needs. */
  boxWidth?: number;
  lineHeight?: number;
  fontSize?: number;
  fontColor?: string;
  isSmallEmoji?: boolean;
  /** Only a line feed starts a new line. */
  oneLine?: boolean;
  /** Emoji as large as the letters. */
  isEmojiEqual?: boolean;
}

/** A private message or a forum post: chat text with its emoji. */
export function UIRichTextItem({
  text,
  name,
  boxWidth,
  lineHeight = 40,
  fontSize = 26,
  fontColor,
  isSmallEmoji,
  oneLine,
  isEmojiEqual,
}: RichTextItemProps) {
  const emojiSize = isEmojiEqual ? fontSize + 2 : isSmallEmoji ? 30 : 38;
  return (
    <div
      data-name={name}
      class={oneLine ? styles.chatLine : styles.chat}
      style={{
        maxWidth: boxWidth ? `${boxWidth}px` : '100%',
        lineHeight: `${lineHeight}px`,
        fontSize: `${fontSize}px`,
        color: fontColor,
      }}
    >
      {chatPieces(text).map((piece, place) =>
        typeof piece === 'string' ? piece : <Emoji key={place} index={piece} size={emojiSize} />,
      )}
    </div>
  );
}
