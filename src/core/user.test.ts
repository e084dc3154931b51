/*
 * Checks which fields a reset of the account clears and which it leaves, and how the list of owned
 * club rooms decides the player's role.
 */
import { expect, it } from 'vitest';
import { watch } from '#engine/observable.ts';
import { GameKind } from '#protocol/kinds.ts';
import { D_User, EClubRole } from './user.ts';

it('forgets the account in place, and keeps what belongs to the run or the login under way', () => {
  const user = new D_User();
  Object.assign(user, { IdentifyCode: '1101', goBoard: 'style1', noPlay: 9, eduSysMsgNum: 3, kwemId: 'next' });
  user.refreshClubInfo(GameKind.chess, EClubRole.master, 11);
  user.loadedFlag[1] = true;
  user.openAdvertisingMsg = { id: 1, cover: 'a.png' };
  const boards: string[] = [];
  // The watcher reports at once, hence 'style1' first. That 'style0' follows shows that the reset
  // wrote to the same user and kept its subscription.
  watch(
    () => user.goBoard,
    (style) => boards.push(style),
  );

  user.resetAccount();

  expect([user.IdentifyCode, user.noPlay, user.eduSysMsgNum, user.chessClubs]).toEqual(['', undefined, 0, undefined]);
  expect(boards).toEqual(['style1', 'style0']);
  expect([user.kwemId, user.loadedFlag[1], user.openAdvertisingMsg.id]).toEqual(['next', true, 1]);
});

it('tracks the club rooms owned in each game', () => {
  const user = new D_User();
  for (const room of [11, 12, 13]) user.refreshClubInfo(GameKind.chess, EClubRole.master, room);
  expect([user.isClubBoss(GameKind.chess), user.isClubBoss(GameKind.cchess)]).toEqual([true, false]);
  // Ids are compared as text, so '12' removes the number 12, while 99 is not owned and removes
  // nothing. With 11 and 13 left, the role stays master.
  for (const room of ['12', 99]) user.refreshClubInfo(GameKind.chess, EClubRole.people, room);
  expect(user.chessClubs).toEqual({ role: EClubRole.master, roomIds: [11, 13] });
  expect([GameKind.chess, GameKind.go].map((kind) => user.isClubBossFromId('13', kind))).toEqual([true, false]);
});
