import '#app/main.ts';
import { watch } from '#engine/observable.ts';
import { UILayer } from '#ui/layers.ts';
import { isRegistered, type Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const sampleModules = import.meta.glob<Samples>('../../src/**/samples.ts', { import: 'samples' });

/** Runs the real app, and opens a screen over the lobby: by its sample if it has one, else without data. */
export async function openScreen(name: string): Promise<void> {
  await lobbyStands();
  if (!isRegistered(name)) return uicenter.createWaitBox(`没有名为 ${name} 的界面`);
  const samples: Samples = Object.assign(
    {},
    ...(await Promise.all(Object.values(sampleModules).map((load) => load()))),
  );
  const sample = samples[name];
  if (sample) await sample();
  else uicenter.show(name, UILayer.sceneTop);
}

function lobbyStands(): Promise<void> {
  return new Promise((resolve) => {
    watch(
      () => uicenter.open,
      () => uicenter.checkShowUI('HallScene') && !uicenter.checkShowUI('LoadScene') && resolve(),
    );
  });
}
