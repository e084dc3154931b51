/*
 * Ties the names of the go hall's screens to their panel classes, once for the type checker and
 * once at run time. The interface says what data each name takes, and the call at the end says
 * which class stands behind it. That call runs as a side effect of importing this module.
 */
import type { PlayerCardData } from '#halls/player-card/player-card.tsx';
import type { ConfirmJoinData } from '#play/online/dialogs.ts';
import type { GameRow, JoinRule } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIPersonalMessage } from './card.tsx';
import { UIConfimJoin, UIFastFight, UIFriendsFight, UIWatchFight } from './choices.ts';
import { UIGoFriends } from './friends.tsx';
import { UIHallGo } from './hall.ts';
import { UIAiSelectFight } from './opponent-picker.tsx';
import { UIModifyLevel, UIProfessionalCertification, UISelectLevel } from './ranks.tsx';
import { UIAiFight, UICreateRoom } from './setups.tsx';

/**
 * Declaration merging adds these names to the registry's own interface. This part exists for types
 * only and leaves nothing behind at run time.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    HallGo: undefined;
    GoFastFight: readonly JoinRule[];
    GoFriendsFight: undefined;
    GoCreateRoom: { friendId?: string } | undefined;
    UIConfimJoin: ConfirmJoinData;
    GoAiFight: undefined;
    UIAiSelectFight: undefined;
    PersonalMessage: PlayerCardData;
    /**
     * What to do once the rank is saved, or undefined when nothing waits for it.
     */
    GOModifyLevel: (() => void) | undefined;
    GoProfessionalCertification: undefined;
    GOSelectLevel: (dan: string) => void;
    GoFriends: undefined;
    GOWatchFight: readonly GameRow[];
  }
}

// Callers use the keys, which often differ from the class names: 'GOModifyLevel' opens
// `UIModifyLevel`. A new screen needs an entry both here and in the interface above.
registerScreens({
  HallGo: UIHallGo,
  GoFastFight: UIFastFight,
  GoFriendsFight: UIFriendsFight,
  GoCreateRoom: UICreateRoom,
  UIConfimJoin,
  GoAiFight: UIAiFight,
  UIAiSelectFight,
  PersonalMessage: UIPersonalMessage,
  GOModifyLevel: UIModifyLevel,
  GoProfessionalCertification: UIProfessionalCertification,
  GOSelectLevel: UISelectLevel,
  GoFriends: UIGoFriends,
  GOWatchFight: UIWatchFight,
});
