/*
 * Maps the sample name UILogin to a call that enters the login scene.
 */
import { LoginMgr } from '#net/session/login.ts';
import type { Samples } from '#ui/registry.ts';

export const samples: Samples = {
  UILogin: () => LoginMgr.enterLoginScene(true),
};
