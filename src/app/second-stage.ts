// Everything that start-up can do without. Importing a folder's screens.ts registers its screens; its setup.ts does
// the rest of its start-up wiring.
import { SOCKET_EVENT } from '#core/events.ts';
import { clock } from '#engine/clock.ts';
import { SocketListener } from '#net/messages/chat.ts';
import { CMall } from '#net/pay/mall.ts';
import { CSocket } from '#net/socket/socket.ts';
import { RecordMgr } from '#play/replay/records.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { AnimationMgr } from '#ui/anim/queue.ts';
import { SkeletonMgr } from '#ui/anim/skeleton-manager.ts';
import { TimeLineMgr } from '#ui/anim/timeline.ts';
import { uicenter } from '#ui/uicenter.ts';
import { showFrameStats } from './frame-stats.ts';
import { showGameNotice } from './game-notice.ts';
import { FPushMessage } from './links/pushes.ts';
import { roundCalls } from './links/round-calls.ts';
import { FRout } from './links/routes.ts';

import.meta.glob('../{ui,play,halls,modes,games,features}/**/screens.ts', { eager: true });
import.meta.glob('../{ui,play,halls,modes,games,features}/**/setup.ts', { eager: true });

CSocket.on(FConst.gameEvent.get(GameOp.GAME_NOTICE), uicenter, showGameNotice);

roundCalls.start();

uicenter.events.on('shown', FPushMessage, (name) => {
  if (name !== 'HallScene') return;
  // After the lobby's own opening steps.
  clock.once(0, FPushMessage, FPushMessage.checkUnhandedMessage);
  clock.once(0, FRout, FRout.checkUnhandedLinks);
});

// Some editions have no lobby.
CSocket.on(SOCKET_EVENT.LOGIN_SUCCESS, FRout, FRout.checkUnhandedLinks);

if (new URLSearchParams(location.search).get('stat') === 'true') showFrameStats();

/** The managers that live for the whole run. Each can also be imported from its own module. @public */
export const pl = { SocketListener, SkeletonMgr, TimeLineMgr, AnimationMgr, RecordMgr };

export { CMall, FPushMessage, FRout };
