/*
 * Opens the chess screens and dialogs with sample data, one function for each name. Most entries
 * call `uicenter.show` with fixed values from the constants below, while some first wait for rules
 * or a game list. The game itself is started through `computerGame` instead, as it needs a level,
 * a colour and a record.
 */
import { DUser } from '#core/user.ts';
import { joinRules } from '#halls/rooms/samples.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { nothing, RESULT_WAYS } from '#play/dialogs/sample-answers.ts';
import { GameResult } from '#play/model/result.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { ChessLevel } from '#rules/chess/model.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { computerGame } from './hall/choices.ts';

const gameKind = GameKind.chess;
const group = uiCreateGroup.chess;
/**
 * Shared by the room-created dialog and the join dialog, so both show the same room.
 */
const room = { gameId: 'sample', gameKind, roomCode: '640864' };
const rules = ['听雨（9级棋士）邀请你对战', '局时：5分钟', '步时:30秒(前三步30秒)', '步时、局时超时判负'];

export const samples: Samples = {
  // The record holds three full moves, so White, the player's colour here, is to move when the
  // game opens.
  ChessGame: () =>
    computerGame.play({ level: ChessLevel.Level_Super, color: ICColor.WHITE, pgn: '1. e4 e5 2. Nf3 Nc6 3. Bc4 Nf6' }),
  ChessResult: () =>
    uicenter.show('ChessResult', UILayer.sceneTop, { data: { ...RESULT_WAYS, result: GameResult.DRAW } }),
  ChessSummationApply: () =>
    uicenter.show('ChessSummationApply', UILayer.dialog, { data: { gameKind, name: '听雨', answer: nothing } }),
  ChessFastFight: async () => uicenter.show('ChessFastFight', UILayer.sceneTop, { data: await joinRules() }),
  ChessCreateRoom: async () =>
    uicenter.show('ChessCreateRoom', UILayer.sceneTop, { data: { resp: await joinRules() } }),
  ChessCreateRoomSuccess: () => uicenter.show('ChessCreateRoomSuccess', UILayer.dialog, { data: room, group }),
  UIChessConfirmJoin: () =>
    uicenter.show('UIChessConfirmJoin', UILayer.dialog, { data: { ...room, rules, isInvite: false }, group }),
  ChessPersonalMessage: () => uicenter.show('ChessPersonalMessage', UILayer.sceneTop, { data: { id: DUser.playerId } }),
  // The one entry that asks the server for its data: when the request fails, no screen opens.
  async ChessWatchFight() {
    const reply = await LHttpAPI.reqGameList(GameListType.all, gameKind, 10, 1);
    if (reply.ok) uicenter.show('ChessWatchFight', UILayer.sceneTop, { data: reply.data });
  },
};
