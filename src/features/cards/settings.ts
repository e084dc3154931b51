/*
 * Reads the card service's contact details and download pages from the build environment, with
 * fallbacks for settings that are absent.
 */
import { IS_LOCAL_BUILD } from '#core/config/build.ts';

/**
 * Joined to the path below without a separator, so a configured host must end in a slash.
 */
const WEB_HOST: string = import.meta.env.VITE_CARD_WEB_HOST ?? '';
const PLACEHOLDER_PAGE = 'legal/app-store.html';

export const CARD_SERVICE_PHONE: string =
  import.meta.env.VITE_CARD_SERVICE_PHONE || (IS_LOCAL_BUILD ? '0571-00000001' : '');
export const CARD_SERVICE_ACCOUNT: string = import.meta.env.VITE_CARD_SERVICE_ACCOUNT || '枰澜客服';

/** Where the Chinese chess assessment system is downloaded. */
export const CCHESS_SYSTEM_PAGES: Readonly<Record<'ios' | 'android', string>> = {
  ios: import.meta.env.VITE_CARD_STORE_URL || PLACEHOLDER_PAGE,
  android: WEB_HOST ? `${WEB_HOST}studyCard/cnchess` : PLACEHOLDER_PAGE,
};
