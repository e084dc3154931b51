import { byId, get, getJson, type Id, postJson } from './endpoint.ts';

/** Friends, private messages, notices and the forum. */
export const socialEndpoints = {
  reqFindClubTable: get('api/chessroom/search/table', (tableSerial: Id, roomId: Id) => ({ tableSerial, roomId })),
  reqClubRole: get('api/chessroom/get/user/role', (roomId: Id) => ({ roomId })),
  reqOwnClubs: get('api/chessroom/get/role', (type: number) => ({ type })),
  getFriendList_API: getJson('api/friends/list'),
  getFriendApplyList_API: getJson('api/friends/applyList'),
  getSearchFriends: getJson('api/friends/search_friend', (name: string, pageNum: number, size: number = 20) => ({
    name,
    pageNum,
    size,
  })),
  getFriendDetail: getJson('api/player/information', (player_id: Id) => ({ player_id })),
  addFriendWithID: getJson('api/friends/add', (friend_id: Id) => ({ friend_id })),
  saveFriendWithID: getJson('api/friends/save', (friend_id: Id) => ({ friend_id })),
  refuseFriendWithID: getJson('api/friends/refuse', (friend_id: Id) => ({ friend_id })),
  friendDelete_API: getJson('api/friends/delete', (friend_id: Id) => ({ friend_id })),
  getMyFriendsMoments: getJson('api/friends/moments', (older: Id | undefined, size: number) => ({ older, size })),
  getFriendsMsgCount: getJson('api/friends/news_number'),
  getFriendsMsgList: getJson('api/friends/news_list'),
  getFriendsMsgUnRead: getJson('api/friends/find_news', (friendsId: Id) => ({ friendsId })),
  setMsgRead: getJson('api/friends/find', (friendsId: Id) => ({ friendsId })),
  sendMessage: getJson('api/friends/sendmsg', (friendsId: Id, content: string) => ({ friendsId, content })),
  getSystemMessage_API: getJson('api/notice/list', (model: string, phoneType: Id) => ({ model, phoneType })),
  getUnReadMessage: getJson('api/notice/number', (model: string, phoneType: Id) => ({ model, phoneType })),
  getBBSPrivilege: getJson('api/forum/player/posting_permis'),
  getBBSList: getJson('api/forum/pageList', (orderType: number, page: number, size: number) => ({
    orderType,
    page,
    size,
  })),
  getBBSPostDetail: getJson('api/forum/detail', byId),
  getBBSReplyPageList: getJson(
    'api/forum/reply_pageList',
    (forumId: Id, orderType: number, page: number, size: number) => ({ forumId, orderType, page, size }),
  ),
  getBBSReplyList: getJson('api/forum/player/reply_list', (type: number, page: number, size: number) => ({
    type,
    page,
    size,
  })),
  getBBSLikeStats: getJson('api/forum/like_stats', (likedPlayerId: Id) => ({ likedPlayerId })),
  getBBSPublish: postJson('api/forum/player/publish', (content: string, title: string, url: string) => ({
    content,
    title,
    url,
  })),
  getBBSReply: postJson('api/forum/player/reply', (content: string = '', forumId: Id | null = null) => ({
    content,
    forumId,
  })),
  getBBSLike: postJson('api/forum/like', (forumReplyId: Id, likedPlayerId: Id, type: number) => ({
    forumReplyId,
    likedPlayerId,
    type,
  })),
};
