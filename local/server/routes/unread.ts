import type { Routes } from '../router.ts';

/** Nothing on this server writes activities or partner applications yet. */
export default function unreadRoutes(routes: Routes): void {
  routes.get('api/activity/getActivityNumber', () => 0);
  routes.get('api/learn/promote/apply/status', () => null);
}
