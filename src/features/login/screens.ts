import { registerScreens } from '#ui/registry.ts';
import { type LoginData, UILogin } from './login.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UILogin: LoginData;
  }
}

registerScreens({ UILogin });
