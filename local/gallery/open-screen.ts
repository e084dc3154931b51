import '#app/main.ts';
import { watch } from '#engine/observable.ts';
import { UILayer } from '#ui/layers.ts';
import { isRegistered, registeredNames, type Samples, type ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const sampleModules = import.meta.glob<Samples>('../../src/**/samples.ts', { import: 'samples' });

/** For journeys that go through many screens in one page. */
const gallery = {
  names: registeredNames,
  /** `beforeLoad` runs after the sample's own requests and before the screen's. */
  async show(name: ScreenName, beforeLoad = () => {}): Promise<void> {
    const samples: Samples = Object.assign(
      {},
      ...(await Promise.all(Object.values(sampleModules).map((load) => load()))),
    );
    uicenter.events.offAll(gallery);
    uicenter.events.on('shown', gallery, (shown) => shown === name && beforeLoad());
    const sample = samples[name];
    if (sample) await sample();
    else uicenter.show(name, UILayer.sceneTop);
  },
  /** The first sample of each feature and mode, and of each game's puzzles and exams. */
  async oneOfEachSubject(): Promise<ScreenName[]> {
    const firsts = new Map<string, ScreenName>();
    for (const [path, load] of Object.entries(sampleModules)) {
      const subject = /(features|modes)\/[^/]+|games\/\w+\/(puzzles|exams)/.exec(path)?.[0];
      const name = Object.keys(await load()).find(isRegistered);
      if (subject && name && !firsts.has(subject)) firsts.set(subject, name);
    }
    return [...firsts.values()];
  },
  /** Drops what a screen is waiting for, so that one that would move on by itself stays. */
  hold: (name: ScreenName) => uicenter.open.find((open) => open.name === name)?.screen.release(),
  backToLobby(): void {
    for (const { pooled, screen } of uicenter.open) if (!pooled) screen.close();
    uicenter.removeShowUI(['HallScene']);
  },
};

declare global {
  interface Window {
    gallery: typeof gallery;
  }
}

/** Runs the real app, and opens a screen over the lobby: by its sample if it has one, else without data. */
export async function openScreen(name: string): Promise<void> {
  await lobbyStands();
  if (isRegistered(name)) await gallery.show(name);
  else uicenter.createWaitBox(`没有名为 ${name} 的界面`);
  window.gallery = gallery;
}

function lobbyStands(): Promise<void> {
  return new Promise((resolve) => {
    watch(
      () => uicenter.open,
      () => uicenter.checkShowUI('HallScene') && !uicenter.checkShowUI('LoadScene') && resolve(),
    );
  });
}
