/** 0 Alipay, 1 WeChat Pay, 2 Apple in-app purchase. */
export type PayChannel = 0 | 1 | 2;

/** The login channels that go through another app. */
export type ShellLoginChannel = 'APPLE' | 'WEIXIN' | 'QQ' | 'SINA';

/** "CIRCLE" is what older iOS shells call "NETFRIEND". */
export const PlatformType = {
  QQ: 'QQ',
  WEIXIN: 'WEIXIN',
  NETFRIEND: 'NETFRIEND',
  SINA: 'SINA',
  CIRCLE: 'CIRCLE',
} as const;
export type PlatformType = keyof typeof PlatformType;

export type UIKeyBoardType = 'number' | 'decimal' | 'ascii' | 'number_punctuation' | 'url' | 'email' | 'default';

/** The answer of a save that worked; any other is a failure. */
export const SAVED = 'OK';

/** A place on the screen, in ratios of its size. */
export type ScreenRatios = [width: number, height: number, x: number, y: number];
