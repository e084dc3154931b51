/*
 * Shows the tail of the stored log in a panel on the highest layer. The lines are read once, as
 * the screen loads, into an observable field from which `render` draws either the text or an empty
 * state. The buttons and the mouse drag then scroll the text element directly through a ref,
 * without touching that field.
 */
import { ArrowDownToLine, ArrowUp, X } from 'lucide-preact';
import { createRef } from 'preact';
import { FLog } from '#core/log/stored-log.ts';
import { observable } from '#engine/observable.ts';
import { IconButton } from '../kit/button.tsx';
import { Empty } from '../kit/status.tsx';
import { UILayer } from '../layers.ts';
import { Screen } from '../screen.ts';
import { Toast } from '../toast.ts';
import { uicenter } from '../uicenter.ts';
import css from './log-viewer.module.css';

const LINES_SHOWN = 200;
const STEP_UP = 1000;

/** The last stored log lines, over half of whatever is open. */
export class LogUI extends Screen {
  override readonly overlay = true;
  override readonly screenMode = 'none';
  @observable private logRecords: readonly string[] = [];
  /**
   * Null while the empty state stands in for the text, hence the `?.` wherever it is scrolled.
   */
  private readonly text = createRef<HTMLPreElement>();

  static show(): void {
    uicenter.show('LogUI', UILayer.max, { tween: false });
  }

  static close(): void {
    uicenter.removeUI('LogUI');
  }

  override onLoadCompleted(): void {
    this.logRecords = FLog.getLastLog(LINES_SHOWN);
  }

  private scrollUp(): void {
    this.text.current?.scrollBy(0, -STEP_UP);
    Toast.show(`向前查看${STEP_UP}行`);
  }

  private scrollToEnd(): void {
    this.text.current?.scrollTo(0, this.text.current.scrollHeight);
    Toast.show('移动到最后行');
  }

  /** Touch scrolls by itself; a mouse needs help. */
  private drag(event: PointerEvent): void {
    // The text follows the pointer: a move 5 pixels down scrolls by -5, towards the top. `buttons`
    // is 1 only while the primary button alone is held, so hovering moves nothing.
    if (event.pointerType === 'mouse' && event.buttons === 1) this.text.current?.scrollBy(0, -event.movementY);
  }

  render() {
    return (
      <section class={css.panel} aria-label="日志">
        <div class={css.buttons}>
          <IconButton icon={X} label="关闭" onTap={() => this.close()} />
          <IconButton icon={ArrowUp} label="向前查看" onTap={() => this.scrollUp()} />
          <IconButton icon={ArrowDownToLine} label="移动到最后行" onTap={() => this.scrollToEnd()} />
        </div>
        {this.logRecords.length === 0 ? (
          <Empty>暂无日志</Empty>
        ) : (
          <pre ref={this.text} class={css.lines} onPointerMove={(event) => this.drag(event)}>
            {this.logRecords.join('\n')}
          </pre>
        )}
      </section>
    );
  }
}
