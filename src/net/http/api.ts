import { native } from '#core/native/native.ts';
import { DUser, PasswordSupport } from '#core/user.ts';
import { clock } from '#engine/clock.ts';
import { accountEndpoints } from '#protocol/endpoints/account.ts';
import { bookEndpoints } from '#protocol/endpoints/book.ts';
import { cardEndpoints } from '#protocol/endpoints/card.ts';
import { classroomEndpoints } from '#protocol/endpoints/classroom.ts';
import { competitionEndpoints } from '#protocol/endpoints/competition.ts';
import { courseOrderEndpoints } from '#protocol/endpoints/course-order.ts';
import type { Fields, Id } from '#protocol/endpoints/endpoint.ts';
import { examEndpoints } from '#protocol/endpoints/exam.ts';
import { GAME_LIST_PATHS, gameEndpoints } from '#protocol/endpoints/game.ts';
import { levelEndpoints } from '#protocol/endpoints/level.ts';
import { lobbyEndpoints } from '#protocol/endpoints/lobby.ts';
import { playerEndpoints } from '#protocol/endpoints/player.ts';
import { schoolEndpoints } from '#protocol/endpoints/school.ts';
import { socialEndpoints } from '#protocol/endpoints/social.ts';
import { walletEndpoints } from '#protocol/endpoints/wallet.ts';
import type { GameKind, GameListType } from '#protocol/kinds.ts';
import type { RowOf } from '#protocol/replies/game-lists.ts';
import type { Identity } from '#protocol/replies/identity.ts';
import { PlayerMgr } from '../session/accounts.ts';
import { credentials } from '../session/credentials.ts';
import type { HttpHeaders, HttpResult } from './client.ts';
import { isMissing } from './failure.ts';
import { LatestAnswer } from './latest-answer.ts';
import { client, methodsOf, type ResultOf, send, textOf } from './methods.ts';
import { sendPicture } from './picture.ts';
import { failure } from './result.ts';

const rows = {
  ...methodsOf({ ...accountEndpoints, ...playerEndpoints, ...socialEndpoints, ...lobbyEndpoints }),
  ...methodsOf({ ...gameEndpoints, ...bookEndpoints, ...levelEndpoints, ...competitionEndpoints }),
  ...methodsOf({ ...examEndpoints, ...cardEndpoints, ...walletEndpoints }),
  ...methodsOf({ ...schoolEndpoints, ...courseOrderEndpoints, ...classroomEndpoints }, { teach: true }),
};

/** Lets `keep` record a successful answer before the caller sees it. */
async function keeping<Reply>(request: Promise<HttpResult<Reply>>, keep: (data: NonNullable<Reply>) => void) {
  const result = await request;
  if (result.ok && result.data) keep(result.data);
  return result;
}

function keepIdentity({ uuid, channel }: Identity): void {
  DUser.kwemId = uuid;
  DUser.loginChannel = channel;
}

const deviceId = () => native.getDeviceConfig().guid;

const READ_AGAIN_MS = 5000;
/** Unless he has logged out since. */
const readOwnRecord = () => credentials.accessToken && void LHttpAPI.getPlayerDetail_API();
/** A slow one would bring back the balance from before the last payment. */
const ownRecord = new LatestAnswer();

/** The methods that do more than send their row, or that have none. */
const special = {
  getToken_APi: (headers: HttpHeaders, body: string): Promise<ResultOf<'getToken_APi'>> =>
    client.httpReq('auth/register', body, 'post', { headers }),
  refreshToken_APi: (headers: HttpHeaders): Promise<ResultOf<'refreshToken_APi'>> =>
    client.httpReq('auth/refresh', undefined, 'get', { headers }),

  loginByVerifyCode_API: (mobile: string, verifyCode: string) =>
    keeping(rows.loginByVerifyCode_API(mobile, verifyCode, deviceId()), keepIdentity),
  loginByUsernameAndPassword_API: (account: string, password: string) =>
    keeping(rows.loginByUsernameAndPassword_API(account, password, deviceId()), keepIdentity),
  loginByWxH5: (appId: string, code: string) => keeping(rows.loginByWxH5(appId, code), keepIdentity),
  setAccountAndPassword_API: (
    channel: string,
    account: string,
    oldPassword: string,
    password: string,
    rePassword: string,
  ) => rows.setAccountAndPassword_API(PasswordSupport.includes(channel), account, oldPassword, password, rePassword),

  /** Without a player id it reloads the own record into `DUser`. */
  async getPlayerDetail_API(playerId?: Id): Promise<ResultOf<'getPlayerDetail_API'>> {
    const request = rows.getPlayerDetail_API(playerId);
    const result = playerId ? undefined : await ownRecord.of(request);
    if (!result) return request;
    // Often asked for after a payment, by callers that do not wait for it.
    if (isMissing(result)) clock.once(READ_AGAIN_MS, LHttpAPI, readOwnRecord);
    if (!result.ok) return result;
    // A record of nobody would pass for another account's, and wipe the player's own.
    if (!result.data?.uid || typeof result.data.uid === 'object') return failure();
    PlayerMgr.setPlayer(result.data);
    return result;
  },
  playerUpdate_API: (fields: Fields) =>
    keeping(rows.playerUpdate_API(fields), (data) => PlayerMgr.updatePlayerPersonalData(data)),
  bindMobile_API: (mobile: string, verifyCode: string) =>
    keeping(rows.bindMobile_API(mobile, verifyCode), (data) => PlayerMgr.updateBindPhone(data)),
  validId_API: (...args: Parameters<typeof rows.validId_API>) =>
    keeping(rows.validId_API(...args), (data) => PlayerMgr.updateIdentify(data)),

  uploadPic: (picture: string) => sendPicture(picture, Date.now()),

  getSystemMessage_API: (model: string, phoneType: Id, teach = false): Promise<ResultOf<'getSystemMessage_API'>> =>
    send(socialEndpoints.getSystemMessage_API, [model, phoneType], teach),
  getUnReadMessage: (model: string, phoneType: Id, teach = false): Promise<ResultOf<'getUnReadMessage'>> =>
    send(socialEndpoints.getUnReadMessage, [model, phoneType], teach),

  /** Asked before a server line is chosen, so the caller names the base; no token is renewed for it. */
  getUpdateVersion(base: string, android: boolean): Promise<ResultOf<'getUpdateVersion'>> {
    const row = lobbyEndpoints.getUpdateVersion;
    return client.getByUrl(base + row.path, textOf(row, [android]), row.verb, { contentType: row.contentType });
  },

  /** `suffix` is appended as it stands, so it must be encoded already. */
  reqGameList<List extends GameListType>(
    list: List,
    type: GameKind,
    size?: number,
    page?: number,
    older?: Id,
    extra: Fields = {},
    suffix = '',
  ): Promise<HttpResult<RowOf<List>[]>> {
    const paging = Object.entries({ size, page, older }).filter(([, value]) => value);
    const query = client.prodeceParam({ ...extra, ...Object.fromEntries(paging), type });
    return client.httpReq(GAME_LIST_PATHS[list], query + suffix, 'get');
  },

  reqSolveLib: (type: number, pageIndex: number, pageSize: number) =>
    rows.reqSolveLib(DUser.playerId, type, pageIndex, pageSize),
  reqGobangSimulationPermission: () => rows.reqGobangSimulationPermission(DUser.playerId),
};

/** The HTTP client with one method for each server call: see docs/protocol.md. */
export const LHttpAPI = Object.assign(client, { ...rows, ...special });
