import { LoginMgr } from '#net/login.ts';
import type { Samples } from '#ui/registry.ts';

export const samples: Samples = {
  UILogin: () => LoginMgr.enterLoginScene(true),
};
