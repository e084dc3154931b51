import { stageBus, UI_EVENT } from '#core/events.ts';
import { FUtils } from '#core/util/utils.ts';
import { Owner } from '#engine/owner.ts';
import { tellFailure } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { hear } from '#net/socket/hear.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGame } from '#play/model/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { courseTerritoryEndpoints, territoryEndpoints } from '#protocol/endpoints/territory.ts';
import type { TerritoryEstimate } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { FGoBoard } from '#rules/go/board.ts';
import { type GoBoardPoints, GoColor } from '#rules/go/model.ts';
import { DEFAULT_SIZE, readGoRecord } from '#rules/go/replay.ts';
import { uicenter } from '#ui/uicenter.ts';
import { recordOfLine } from './line.ts';

const api = { ...methodsOf(territoryEndpoints), ...methodsOf(courseTerritoryEndpoints, { teach: true }) };

/** Territory is 2 and a dead stone 3, black's being positive; a dead stone counts for the other side. */
const OWNERS = new Map([
  [2, GoColor.BLACK],
  [-3, GoColor.BLACK],
  [-2, GoColor.WHITE],
  [3, GoColor.WHITE],
]);

/** The group id of an estimate that belongs to no game. */
const NO_GAME = '1';

/** The list may be longer than the board: the points are at its end. */
export function pointsOfEstimate({ t = [] }: TerritoryEstimate, size: number): GoBoardPoints {
  const owners = t.slice(-size * size).map((code) => OWNERS.get(Number(code)) ?? GoColor.EMPTY);
  return FGoBoard.stringToBoard(owners.join(''), size);
}

export const DTerritoryCfg = {
  /** The free estimates left; 'closed' when the server offers none, and nothing when it could not be asked. */
  async reqDTerri(owner: Owner): Promise<number | 'closed' | undefined> {
    const reply = await owner.own(api.reqSituation());
    if (!reply.ok) return void tellFailure(reply);
    const { state, number, count } = reply.data;
    return String(state) === '0' ? Math.trunc(Number(number)) - Math.trunc(Number(count)) : 'closed';
  },
};

type EstimateCall = (points: GoBoardPoints, estimate: TerritoryEstimate) => void;

function askBySocket(key: string, sgf: string, owner: Owner, callback: EstimateCall): void {
  const wait = new Owner();
  const withdraw = owner.onRelease(() => wait.release());
  hear(wait, GameOp.TERRITORY, (estimate, message) => {
    if (message.group_id !== key) return;
    wait.release();
    withdraw();
    stageBus.event(UI_EVENT.DTERRITORY_CALL);
    uicenter.hideWaitBox();
    if (message.code === GameRespCode.SUCCESS) {
      if (estimate) callback(pointsOfEstimate(estimate, readGoRecord(sgf).size), estimate);
    } else if (message.code !== GameRespCode.SYSTEM_TIP && message.msg) {
      uicenter.createWaitBox(message.msg);
    }
  });
  CSocket.reqTerritoryBySgf(key, sgf);
}

/** Estimates of positions outside a running game. The callback is dropped once `owner` has ended. */
export const DTerritory = {
  reqTerritoryBySgf({ id = NO_GAME, tt }: DGame, line: GameLine, owner: Owner, callback: EstimateCall): void {
    askBySocket(id, recordOfLine(line, { GN: tt, RU: 'Chinese' }), owner, callback);
  },

  reqTerritoryOnlyBySgf(sgf: string, owner: Owner, callback: EstimateCall): void {
    askBySocket(NO_GAME, sgf, owner, callback);
  },

  async reqBySgfAndVideoId(sgf: string, videoId: string, owner: Owner, callback: EstimateCall): Promise<void> {
    const chessBook = FUtils.transformArrayBufferToBase64(new TextEncoder().encode(sgf).buffer);
    const reply = await owner.own(api.reqCourseTerritory(chessBook, videoId));
    if (reply.ok) callback(pointsOfEstimate(reply.data, DEFAULT_SIZE), reply.data);
    else tellFailure(reply);
  },
};
