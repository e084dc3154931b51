/*
 * Draws the simulated phone's keys and what they open: a home screen, and a sheet that plays
 * outside events such as a link or a push into the app. Both surfaces are shown through the
 * overlay, and typed text is handed on to the phone. The device is fixed by the page's address, so
 * changing its system, version or channel reloads the page.
 */
import { House, Smartphone, Undo2 } from 'lucide-preact';
import { device, orientation } from './device.ts';
import { present } from './overlay.tsx';
import { Choices, Entry, FullScreen, Sheet } from './parts.tsx';
import css from './phone.module.css';
import { phone } from './phone.ts';

const SHOWN_CALLS = 6;

async function goHome(): Promise<void> {
  phone.background();
  // The wait ends however the home screen is closed, also when it is dismissed without an answer,
  // so the app is brought to the foreground again in each case.
  await present((close) => (
    <FullScreen title="桌面" onClose={close}>
      <div class={css.home}>
        <button type="button" aria-label="回到枰澜" onClick={() => close()}>
          <span>枰</span>
          枰澜
        </button>
      </div>
    </FullScreen>
  ));
  phone.foreground();
}

function restartWith(key: string, value: string): void {
  const query = new URLSearchParams(location.search);
  query.set(key, value);
  // Assigning the search loads the page anew, which is what makes device pick up the value. The
  // other parameters stay.
  location.search = query.toString();
}

function showControls() {
  const [otherOs, otherName] = device.os === 'ios' ? ['android', 'Android'] : ['ios', 'iOS'];
  // Reversed before duplicates are dropped, so a method keeps the place of its last call: a, b, c,
  // b gives b, c, a. The map has already made a new array, so phone.calls keeps its order. The
  // list is taken when the sheet opens and does not grow while it is up.
  const latest = [...new Set(phone.calls.map((call) => call.method).reverse())].slice(0, SHOWN_CALLS);
  return present((close) => {
    // Closes first, so that anything the action brings up does not share the screen with the
    // sheet. The restarts go without it, since the reload clears the page.
    const thenClose = (act: (text: string) => void) => (text: string) => {
      close();
      act(text);
    };
    return (
      <Sheet title={`模拟手机 · ${device.os === 'ios' ? 'iOS' : 'Android'}`} onClose={close}>
        <Entry
          label="链接"
          action="打开"
          initial='pinglan://?param={"t":"2","m":"2","n":"123456"}'
          onSubmit={thenClose(phone.openLink)}
        />
        <Entry label="即将开始的赛事编号" action="推送" onSubmit={thenClose((i) => phone.push({ t: '22', i }))} />
        <Entry label="版本" action="重启" initial={device.version} onSubmit={(text) => restartWith('version', text)} />
        <Entry label="渠道" action="重启" initial={device.channel} onSubmit={(text) => restartWith('channel', text)} />
        <Choices of={{ [`换成 ${otherName}`]: () => restartWith('os', otherOs) }} />
        <p class={css.note}>
          最近的调用：
          {latest.join('、')}
        </p>
      </Sheet>
    );
  });
}

/** The phone's keys, tucked against the edge so that they cover as little of the app as possible. */
export function Keys() {
  // Reading the orientation signal while drawing makes the keys follow each turn.
  return (
    <nav class={css.keys} data-orientation={orientation.value} aria-label="模拟手机按键">
      {device.os === 'android' && (
        <button type="button" aria-label="手机返回键" onClick={phone.back}>
          <Undo2 size={16} />
        </button>
      )}
      <button type="button" aria-label="手机主屏键" onClick={goHome}>
        <House size={16} />
      </button>
      <button type="button" aria-label="模拟手机" onClick={showControls}>
        <Smartphone size={16} />
      </button>
    </nav>
  );
}
