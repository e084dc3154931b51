import { DUser } from '#core/user.ts';
import { watch } from '#engine/observable.ts';
import { SocketListener } from '#net/messages/chat.ts';
import { remember } from './history.ts';

// The player's own message never comes back as unread, so its echo is kept even when the chat has closed.
watch(
  () => SocketListener.newPrivateMsg,
  (message) => message?.id === DUser.playerId && remember(message),
  { skipFirst: true },
);
