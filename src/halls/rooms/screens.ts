/*
 * Ties three screen names to their data types and classes. Importing it runs the registration.
 */
import type { ConfirmJoinData, RoomCreatedData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIConfirmJoin } from './confirm-join.tsx';
import { type GameRuleData, UIGameRule } from './game-rule.tsx';
import { UICreateGameSuccess } from './room-created.tsx';

/**
 * Merges into the registry's interface, so each name carries its data type.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    ConfirmJoin: ConfirmJoinData;
    CreateRoomSuccess: RoomCreatedData;
    UIGameRule: GameRuleData;
  }
}

registerScreens({ ConfirmJoin: UIConfirmJoin, CreateRoomSuccess: UICreateGameSuccess, UIGameRule });
