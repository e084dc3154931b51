/*
 * Ties each screen name of this feature to its class and to the data it opens with. The types and
 * the registration are separate lists, so a new screen needs an entry in both.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIFight } from './challenge.tsx';
import { UIChatMessage } from './chat.tsx';
import { UIFriendsDetail } from './detail.tsx';
import { UIFriends } from './friends.tsx';
import { UIFriendsAdd } from './messages.tsx';
import { UIMyQRCode } from './my-qr-code.tsx';
import type { AddingData, FriendData } from './navigation.ts';
import { UIPopularityRank } from './popularity.tsx';
import { UIFriendsSearch } from './search.tsx';

/**
 * TypeScript merges this interface with the registry's own, which makes the names and their data
 * types known wherever Screens is used.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    Friends: undefined;
    FriendsAdd: AddingData;
    FriendsSearch: AddingData;
    FriendsDetail: FriendData;
    FightView: { playerId: string };
    ChatMessage: FriendData;
    MyQRCode: undefined;
    UIPopularityRank: undefined;
  }
}

registerScreens({
  Friends: UIFriends,
  FriendsAdd: UIFriendsAdd,
  FriendsSearch: UIFriendsSearch,
  FriendsDetail: UIFriendsDetail,
  FightView: UIFight,
  ChatMessage: UIChatMessage,
  MyQRCode: UIMyQRCode,
  UIPopularityRank,
});
