import { DNetCfg } from '#core/config/config.ts';
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { FUtils } from '#core/util/utils.ts';
import { followLink } from '#play/calls/rooms.ts';
import { isPlayableKind } from '#protocol/kinds.ts';
import { phoneOnly } from '#ui/phone-only.ts';
import { uicenter } from '#ui/uicenter.ts';
import { addFriend } from './player-card/add-friend.ts';

/** Opens the phone's scanner and acts on what it reads. */
export function scanQrcode(): void {
  phoneOnly(() => FNative.scanQRcode((text) => parseQrcode(typeof text === 'string' ? text : '')));
}

/** A friend code leads to a friend request, a game code into its game. Anything else only reaches the log. */
export function parseQrcode(text: string): void {
  const isLink = text.startsWith('http');
  const [, gameId, kindText] = FUtils.getValueFromStr(text);
  const roomCode = /[?&]roomId=(\w+)/.exec(text)?.[1];
  const kind = Number(kindText);
  if (isLink && text.includes('friend')) {
    void addFriend(text.replace(`${DNetCfg.share}friend/`, '').replace('.html', ''));
  } else if (isLink && gameId && isPlayableKind(kind)) {
    // Only an invitation to play carries a room code; any other link asks to watch.
    uicenter.createSelectorBox('是否进入游戏?', undefined, () => followLink(roomCode ?? gameId, kind));
  } else {
    Logger.debug('parseQrcode', '无效的二维码');
  }
}
