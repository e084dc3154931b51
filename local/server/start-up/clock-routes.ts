/*
 * Lets a test move the server's clock forward, never back, and returns the new time.
 */
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';

export function clockRoutes(routes: Routes, ctx: Context): void {
  routes.control('advance', (params) => {
    ctx.clock.advance(params.int('ms', { min: 0 }));
    return ctx.clock.now();
  });
}
