import type { Routes } from '../router.ts';

/** This server takes no partner applications, so nobody has one. */
export default function partnerRoutes(routes: Routes): void {
  routes.get('api/learn/promote/apply/status', () => null);
}
