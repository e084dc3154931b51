/*
 * Describes the phone that the page plays. The device is read once from the address as the module
 * loads, so a changed parameter needs a reload, while the orientation is a signal that can change
 * at any time.
 */
import { signal } from '@preact/signals';

const query = new URLSearchParams(location.search);
/**
 * Any value but ios, or none, means Android.
 */
const os = query.get('os') === 'ios' ? 'ios' : 'android';

/** The phone that the page plays, chosen by its address. */
export const device = {
  os,
  version: query.get('version') ?? '3.0.12',
  channel: query.get('channel') ?? 'pinglan',
  model: os === 'ios' ? 'Simulated iPhone' : 'Simulated Android',
  osVersion: query.get('osVersion') ?? (os === 'ios' ? '17.4' : '14'),
  notifications: query.get('notifications') !== 'off',
  guid: rememberedGuid(),
};

/** As the app last asked. */
export const orientation = signal<'upright' | 'landscape'>('upright');

export function turn(to: typeof orientation.value): void {
  orientation.value = to;
}

function rememberedGuid(): string {
  // A new id is made only when none is stored: the slice drops the leading "0." and keeps up to 12
  // hex digits.
  const guid = localStorage.getItem('phone.guid') ?? `phone-${Math.random().toString(16).slice(2, 14)}`;
  localStorage.setItem('phone.guid', guid);
  return guid;
}
