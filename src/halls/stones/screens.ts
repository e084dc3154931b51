/*
 * Ties screen names to their panel classes and to the data each panel takes. The registration runs
 * when this module is imported, so the names can be shown only after that.
 */
import type { RoomCreatedData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import {
  type StoneKindData,
  UIChessManual,
  UICreateRoomSuccess,
  UIGoJoinRoom,
  UIGoMessage,
  UIPackage,
  UIRank,
} from './panels.ts';
import { UIGoSetting } from './settings.tsx';

/**
 * Only types are added here; a new screen also needs its class in the call below.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    GoJoinRoom: StoneKindData;
    GoCreateRoomSuccess: RoomCreatedData;
    GoChessMaunal: StoneKindData;
    GoPackage: StoneKindData;
    GoRank: StoneKindData;
    GoMessage: StoneKindData;
    GoSetting: UIGoSetting['data'];
  }
}

registerScreens({
  GoJoinRoom: UIGoJoinRoom,
  GoCreateRoomSuccess: UICreateRoomSuccess,
  GoChessMaunal: UIChessManual,
  GoPackage: UIPackage,
  GoRank: UIRank,
  GoMessage: UIGoMessage,
  GoSetting: UIGoSetting,
});
