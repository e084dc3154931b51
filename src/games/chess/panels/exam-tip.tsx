/*
 * Shows a dialog that sends the player to the website for the chess grade exam, with the address
 * as text and a button that copies it.
 */
import { Copy } from 'lucide-preact';
import { copyText } from '#ui/copy-text.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';

/**
 * An empty build setting falls back to the page's own origin as well as a missing one, because
 * `||` is used and not `??`.
 */
const PLurl: string = import.meta.env.VITE_SITE_URL || location.origin;

export class UIChessExamTip extends QuietScreen {
  render() {
    const actions = (
      <>
        <Button name="btn_copy" variant="secondary" icon={Copy} onTap={() => copyText(PLurl)}>
          复制网址
        </Button>
        <Button name="btn_commit" onTap={() => this.close()}>
          我知道了
        </Button>
      </>
    );
    return (
      <Dialog title="棋士考级" closeName="btn_pass" onClose={() => this.close()} actions={actions}>
        <Text>国际象棋棋士等级考试在枰澜官网举行。请复制下面的网址，用浏览器打开，查看考试安排并报名。</Text>
        <Text name="label_url" tone="teal" bold center>
          {PLurl}
        </Text>
      </Dialog>
    );
  }
}
