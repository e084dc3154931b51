import { AxeBuilder } from '@axe-core/playwright';
import type { Device } from './stage.ts';

/** The serious and critical findings of axe on one open screen. */
export async function barriersOn({ page }: Device, screen: string): Promise<string[]> {
  const { violations } = await new AxeBuilder({ page })
    .include(`[data-screen="${screen}"]`)
    .options({ resultTypes: ['violations'], iframes: false, preload: false })
    // Otherwise every pass opens a page of its own.
    .setLegacyMode()
    .analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, any }) => `${id}: ${html.slice(0, 160)} ${any[0]?.message ?? ''}`));
}
