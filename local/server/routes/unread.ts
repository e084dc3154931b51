import type { Routes } from '../router.ts';

/** Nothing on this server writes messages, friend requests, activities or partner applications yet. */
export default function unreadRoutes(routes: Routes): void {
  routes.get('api/notice/number', () => ({ number: 0 }));
  routes.get('api/friends/news_number', () => ({ count: 0 }));
  routes.get('api/activity/getActivityNumber', () => 0);
  routes.get('api/learn/promote/apply/status', () => null);
}
