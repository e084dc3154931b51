import { loadCityData } from '#core/regions/load.ts';
import type { Region } from '#core/regions/regions.ts';
import { observable } from '#engine/observable.ts';
import { Button } from '../kit/button.tsx';
import { DropDown } from '../kit/choice.tsx';
import { uicenter } from '../uicenter.ts';
import css from './forms.module.css';

type Triple<T> = readonly [province: T, city: T, district: T];

const FIRST_CHOICE: Triple<number> = [10, 0, 0];
const LEVELS = [
  { name: 'combo_province', label: '省份' },
  { name: 'combo_city', label: '城市' },
  { name: 'combo_block', label: '区县' },
];

/** A province, one of its cities and one of that city's districts; `RegionField` draws it. */
export class RegionChoice {
  @observable indices = FIRST_CHOICE;
  @observable failed = false;
  @observable private table: readonly Region[] = [];
  private wanted: Triple<number | string | undefined> = FIRST_CHOICE;
  private loading: Promise<unknown> = Promise.resolve();

  /** Fetches the table and chooses by indices or by names. What the table lacks gives way to the first choice. */
  reset(wanted: Triple<number | string | undefined> = FIRST_CHOICE): Promise<void> {
    const loading = this.load(wanted);
    this.loading = loading;
    return loading;
  }

  retry(): Promise<void> {
    return this.reset(this.wanted);
  }

  /**
   * Whether there is a region to send: every form asks before it is sent. Waits for the table, fetches it again if that
   * has failed, and tells the player if it fails once more.
   */
  async isLoaded(): Promise<boolean> {
    await this.loading;
    if (this.failed) await this.retry();
    if (this.failed) uicenter.createWaitBox('地区加载失败，请重试');
    return !this.failed;
  }

  private async load(wanted: Triple<number | string | undefined>): Promise<void> {
    this.wanted = wanted;
    this.failed = false;
    if (this.table.length === 0) this.table = await loadCityData().catch(() => []);
    this.failed = this.table.length === 0;
    const province = indexIn(this.table, this.wanted[0]) ?? FIRST_CHOICE[0];
    const cities = this.table[province]?.children ?? [];
    const city = indexIn(cities, this.wanted[1]) ?? 0;
    this.indices = [province, city, indexIn(cities[city]?.children ?? [], this.wanted[2]) ?? 0];
  }

  /** What each drop-down offers. */
  get lists(): Triple<readonly Region[]> {
    const cities = this.table[this.indices[0]]?.children ?? [];
    return [this.table, cities, cities[this.indices[1]]?.children ?? []];
  }

  /** Empty texts until the table has come. */
  get names(): Triple<string> {
    const nameAt = (level: 0 | 1 | 2) => this.lists[level][this.indices[level]]?.name ?? '';
    return [nameAt(0), nameAt(1), nameAt(2)];
  }

  /** After another choice the levels below start at their first entry. */
  choose(level: number, index: number): void {
    if (index === this.indices[level]) return;
    const [province, city] = this.indices;
    if (level === 0) this.indices = [index, 0, 0];
    else this.indices = level === 1 ? [province, index, 0] : [province, city, index];
  }
}

function indexIn(list: readonly Region[], wanted: number | string | undefined): number | undefined {
  const found = list.findIndex(({ name }, index) => name === wanted || index === wanted);
  return found < 0 ? undefined : found;
}

export function RegionField({ region, onChange }: { region: RegionChoice; onChange?: () => unknown }) {
  if (region.failed) {
    return (
      <Button variant="secondary" small onTap={() => region.retry().then(onChange)}>
        地区加载失败，点击重试
      </Button>
    );
  }
  return (
    <div class={css.regions}>
      {region.lists.map((list, level) => (
        <DropDown
          key={level}
          {...LEVELS[level]}
          options={list.map(({ name }, value) => ({ value, label: name }))}
          value={region.indices[level]}
          disabled={list.length === 0}
          onChange={(index) => {
            region.choose(level, index);
            onChange?.();
          }}
        />
      ))}
    </div>
  );
}
