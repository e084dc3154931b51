/*
 * Lets the player write, open the emoji picker and send, by Enter or by button alike. It keeps no
 * state: the draft goes out through onInput and comes back as a prop.
 */
import { Smile } from 'lucide-preact';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import css from './chat.module.css';

interface ComposerProps {
  draft: string;
  /**
   * Given to the text field only. Emoji are added by the owner outside it, so the owner has to
   * check their length itself.
   */
  maxLength: number;
  emojiShown: boolean;
  onInput: (text: string) => unknown;
  onEmoji: () => unknown;
  onSend: () => unknown;
}

/** The line at the foot of a chat. */
export function Composer({ draft, maxLength, emojiShown, onInput, onEmoji, onSend }: ComposerProps) {
  return (
    <div class={css.composer}>
      <Field
        name="input_chat"
        label="聊天内容"
        placeholder="说点什么..."
        boxed
        class={css.input}
        maxLength={maxLength}
        value={draft}
        onInput={onInput}
        onEnter={onSend}
      />
      <IconButton name="btn_emoji" icon={Smile} label="表情" selected={emojiShown} onTap={onEmoji} />
      <Button name="btn_send" small onTap={onSend}>
        发送
      </Button>
    </div>
  );
}
