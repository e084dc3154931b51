// @vitest-environment happy-dom
import { h, render } from 'preact';
import { act } from 'preact/test-utils';
import { expect, test } from 'vitest';
import { RegionChoice, RegionField } from './region-field.tsx';

test('a region is chosen by indices or names, and stored indices keep their meaning', async () => {
  const region = new RegionChoice();
  await region.reset();
  expect(region.names).toEqual(['浙江省', '杭州市', '上城区']);
  // The unknown district falls back to index 0, while the two names before it are found.
  await region.reset(['江苏省', '苏州市', '没有的区']);
  expect(region.indices).toEqual([9, 4, 0]);
  // Choosing the province already chosen must leave the city alone; a real change would have set
  // the 4 to 0.
  region.choose(0, 9);
  expect(region.indices).toEqual([9, 4, 0]);
  region.choose(0, 0);
  expect(region.names).toEqual(['北京市', '北京市', '东城区']);
});

test('the drop-downs choose level by level, and tell the form after each choice', async () => {
  const region = new RegionChoice();
  // Starts from a city and district other than 0, so that the zeros told below show that the lower
  // levels were reset.
  await region.reset([10, 1, 1]);
  const told: string[] = [];
  const root = document.createElement('div');
  for (const [name, label] of [
    ['combo_province', '江苏省'],
    ['combo_city', '苏州市'],
    ['combo_block', '吴中区'],
  ]) {
    // Drawn anew in each round, so that the next drop-down offers what belongs to the choice just
    // made.
    render(h(RegionField, { region, onChange: () => told.push(region.indices.join()) }), root);
    await act(() => root.querySelector<HTMLElement>(`[data-name="${name}"]`)?.click());
    const options = [...root.querySelectorAll<HTMLElement>('[role="option"]')];
    await act(() => options.find((option) => option.textContent === label)?.click());
  }
  render(null, root);
  // The district's index is taken from the region itself; the names below check that it is the
  // right one.
  expect(told).toEqual(['9,0,0', '9,4,0', region.indices.join()]);
  expect(region.names).toEqual(['江苏省', '苏州市', '吴中区']);
});
