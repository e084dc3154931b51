// Everything that start-up can do without. Importing a folder's screens.ts registers its screens; its setup.ts does
// the rest of its start-up wiring.
import '#net/messages/chat.ts';
import { clock } from '#engine/clock.ts';
import { CMall } from '#net/pay/mall.ts';
import { CSocket } from '#net/socket/socket.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { showFrameStats } from './frame-stats.ts';
import { showGameNotice } from './game-notice.ts';
import { FPushMessage } from './links/pushes.ts';
import { FRout } from './links/routes.ts';

import.meta.glob('../{ui,play,halls,modes,games,features}/**/screens.ts', { eager: true });
import.meta.glob('../{ui,play,halls,modes,games,features}/**/setup.ts', { eager: true });

CSocket.on(FConst.gameEvent.get(GameOp.GAME_NOTICE), uicenter, showGameNotice);

uicenter.events.on('shown', FPushMessage, (name) => {
  // After the lobby's own opening steps.
  if (name === 'HallScene') clock.once(0, FPushMessage, FPushMessage.checkUnhandedMessage);
});

if (new URLSearchParams(location.search).get('stat') === 'true') showFrameStats();

export { CMall, FPushMessage, FRout };
