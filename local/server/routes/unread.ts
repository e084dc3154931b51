import type { Routes } from '../router.ts';

/** Nothing on this server writes partner applications yet. */
export default function unreadRoutes(routes: Routes): void {
  routes.get('api/learn/promote/apply/status', () => null);
}
