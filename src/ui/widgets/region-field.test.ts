// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { RegionChoice } from './region-field.tsx';

test('a region is chosen by indices or names, and stored indices keep their meaning', async () => {
  const region = new RegionChoice();
  await region.reset();
  expect(region.names).toEqual(['浙江省', '杭州市', '上城区']);
  await region.reset(['江苏省', '苏州市', '没有的区']);
  expect(region.indices).toEqual([9, 4, 0]);
  region.choose(0, 0);
  expect(region.names).toEqual(['北京市', '北京市', '东城区']);
});
