import { render } from 'preact';
import { Keys } from './controls.tsx';
import { dismissTop, Overlay } from './overlay.tsx';
import css from './phone.module.css';
import { phone, runtime } from './phone.ts';

globalThis.nativeRuntime = runtime;
window.phone = phone;

// Before the app hears it: Escape belongs to whatever the phone shows over the app.
window.addEventListener('keydown', (event) => event.key === 'Escape' && dismissTop() && event.preventDefault(), true);

render(
  <div class={css.phone}>
    <Overlay />
    <Keys />
  </div>,
  document.body.appendChild(document.createElement('div')),
);

// The app reads its platform while it loads, so it comes only after the runtime is there.
await import('#app/main.ts');

const screen = new URLSearchParams(location.search).get('screen');
if (screen) await (await import('../gallery/open-screen.ts')).openScreen(screen);
