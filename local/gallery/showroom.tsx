/*
 * Draws all exhibits on one page, the kit's first, and below them a link for each registered
 * screen, which loads the page again with `?screen=`.
 */
import { type ComponentType, render } from 'preact';
import { registeredNames } from '#ui/registry.ts';
import '#ui/root.tsx';
import css from './showroom.module.css';

// Imported for effect alone: the modules have to run before `registeredNames` is asked for the
// links.
import.meta.glob('../../src/**/screens.ts', { eager: true });

/** Every component that an exhibit file exports is one panel, as wide as the stage. */
const exhibits = import.meta.glob<Record<string, ComponentType>>('../../src/**/*.exhibit.tsx', { eager: true });

/** The kit comes first, then what is made of it. */
const ORDER = ['/ui/kit/', '/ui/widgets/', '/ui/', '/src/'];
/**
 * The first match counts, so the narrow folders must stand before the wide ones: a path with
 * `/src/ui/kit/` in it matches three entries and gets 0, one under `/src/games/` gets 3.
 */
const placeOf = (path: string) => ORDER.findIndex((folder) => path.includes(folder));

function Showroom() {
  const files = Object.entries(exhibits).sort(([a], [b]) => placeOf(a) - placeOf(b));
  // Two files may export the same name, so the path is part of the key.
  const panels = files.flatMap(([path, module]) =>
    Object.entries(module).map(([name, Exhibit]) => ({ key: path + name, name, Exhibit })),
  );
  return (
    <div class={css.showroom}>
      <h1>枰澜</h1>
      <div class={css.panels}>
        {panels.map(({ key, name, Exhibit }) => (
          <section key={key} aria-label={name}>
            <h2>{name}</h2>
            <div class={css.panel}>
              <Exhibit />
            </div>
          </section>
        ))}
      </div>
      <nav aria-label="界面">
        {registeredNames()
          .sort()
          .map((name) => (
            <a key={name} href={`?screen=${name}`}>
              {name}
            </a>
          ))}
      </nav>
    </div>
  );
}

export function showExhibits(): void {
  render(<Showroom />, document.body);
}
