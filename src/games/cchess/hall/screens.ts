/*
 * Registers the hall's screens under their names and fixes the data each has to be opened with.
 * The screens open one another by these names, so a change of name or data here must be matched
 * wherever the name is passed to uicenter.show or opens.
 */
import type { RoomSetupData } from '#halls/rooms/time-choice.tsx';
import type { ConfirmJoinData, RoomCreatedData } from '#play/online/dialogs.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import {
  UIAiFight,
  UICCConfimJoin,
  UICChessCreateRoom,
  UICChessCreateRoomParamter,
  UICChessJoinRoom,
  UICChessType,
  UICreateRoomSuccess,
} from './choices.ts';
import { UICChessHall } from './hall.ts';
import { UICChessUnveilRule } from './unveil-rule.tsx';

/**
 * The key is the screen's name, which can differ from its class: CChessAiFight shows UIAiFight,
 * for example.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    HallCChess: undefined;
    CChessAiFight: undefined;
    CChessCreateRoom: readonly JoinRule[];
    CChessCreateRoomParamter: RoomSetupData;
    CChessJoinRoom: undefined;
    CChessCreateRoomSuccess: RoomCreatedData;
    UICCConfimJoin: ConfirmJoinData;
    CChessType: readonly JoinRule[];
    CChessUnveilRule: undefined;
  }
}

// UICCConfimJoin is written in shorthand, so there the class name is the screen name too, and
// renaming the one alone breaks the match.
registerScreens({
  HallCChess: UICChessHall,
  CChessAiFight: UIAiFight,
  CChessCreateRoom: UICChessCreateRoom,
  CChessCreateRoomParamter: UICChessCreateRoomParamter,
  CChessJoinRoom: UICChessJoinRoom,
  CChessCreateRoomSuccess: UICreateRoomSuccess,
  UICCConfimJoin,
  CChessType: UICChessType,
  CChessUnveilRule: UICChessUnveilRule,
});
