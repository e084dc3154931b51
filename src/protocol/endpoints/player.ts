import { byType, type Fields, get, getJson, type Id, ifSet, post } from './endpoint.ts';

/** The player's record, profile, identity check, feedback and reports. */
export const playerEndpoints = {
  getPlayerDetail_API: getJson('api/player/detail', (player_id?: Id) => ({ player_id: ifSet(player_id) })),
  getPlayerInfo: getJson('api/player/detail', (player_id: Id) => ({ player_id })),
  getUserInfo_API: getJson('api/player/getUserInfo'),
  getHallPlayerInfo: getJson('api/player/info'),
  personalDetailMessage_API: getJson('api/player/information', (type?: number, player_id?: Id) => ({
    type: ifSet(type),
    player_id: ifSet(player_id),
  })),
  playerUpdate_API: post('api/player/update', (fields: Fields) => fields),
  bindJl: post('api/player/bindJl', (phone: string, eventCode: string) => ({ phone, eventCode })),
  getSelectHeads_API: getJson('api/picture/avatars'),
  getSelectHeadBoxs: getJson('api/player/getAvatarProductList', byType),
  getPlayerBackPack: getJson('api/player/backPack', (type: number, propsType: number) => ({ type, propsType })),
  getPlayerBackPackUpdate: getJson('api/player/backPackUpdate', (propsId: Id) => ({ propsId })),
  updateConfig_API: post('api/player/config', (allow_chat: number | boolean, allow_friend: number | boolean) => ({
    allow_chat,
    allow_friend,
  })),
  GameSetting_API: post('api/player/config', (type: number, name: string, value: Fields[string]) => ({
    type,
    [name]: value,
  })),
  validId_API: post(
    'api/player/valid_id',
    (
      ct: number,
      id: string,
      name: string,
      cardFrontImg: string | undefined,
      cardReverseImg: string | undefined,
      urgent: number,
    ) => ({ ct, id, name, urgent, ...(cardFrontImg && cardReverseImg ? { cardFrontImg, cardReverseImg } : {}) }),
  ),
  getAuthInfo: get('api/player/auth/info', (urgent: number) => ({ urgent })),
  validIdFeedBack: post('api/feedback/open/post', (IDCard: string, contact: string, pic1: string, pic2: string) => ({
    IDCard,
    contact,
    pic1,
    pic2,
  })),
  getIsAdult: getJson('api/adult/find', (playerId: Id) => ({ playerId })),
  playerSuggesst_API: post(
    'api/feedback',
    (content: string, gameType: number, pic1?: string, pic2?: string, pic3?: string) => ({
      content,
      gameType,
      pic1: ifSet(pic1),
      pic2: ifSet(pic2),
      pic3: ifSet(pic3),
    }),
  ),
  sendReport: post('api/report/send', (type: number, msgId: Id) => ({ type, msgId })),
  getReportMsg: get('api/report/getViolationId', (playerId: Id) => ({ playerId })),
  getAboutPL: getJson('api/player/about/us'),
};
