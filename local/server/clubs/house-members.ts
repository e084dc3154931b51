/*
 * Puts house players to work in clubs by timers hung on club events. A request to join a house
 * club is approved ten seconds later, and a newly founded club gets up to four house players after
 * three seconds. Each timer looks its request or club up again when it fires, since either may be
 * gone by then.
 */
import { ClubOp } from '#protocol/replies/clubs.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import { type Club, Clubs, type JoinRequest } from './clubs.ts';

export const HOUSE_APPROVAL_MS = 10_000;
export const NEWCOMERS_MS = 3000;
const JOINERS = 2;
const APPLICANTS = 2;

/** House owners approve whoever asks, and house players bring a new club its first members and requests. */
export function serveHouseMembers(ctx: Context): void {
  const clubs = ctx.service(Clubs);

  const approveSoon = ({ id, clubId }: JoinRequest) => {
    const club = clubs.find(clubId);
    if (!club?.house) return;
    ctx.clock.after(HOUSE_APPROVAL_MS, () => {
      const request = clubs.findRequest(id);
      if (request) clubs.decide(club.ownerId, request, ClubOp.approved);
    });
  };

  const sendNewcomers = ({ id }: Club) => {
    const house = ctx.service(Players).house();
    // With 30 house players, club 57 gives 57 % 26 = 5, so players 5 to 8 come.
    const first = id % (house.length - JOINERS - APPLICANTS);
    for (const [index, { playerId }] of house.slice(first, first + JOINERS + APPLICANTS).entries()) {
      const club = clubs.find(id);
      if (!club || club.members.includes(playerId)) continue;
      if (index < JOINERS) clubs.admit(club, playerId);
      else clubs.join(club, playerId);
    }
  };

  clubs.applied.add(approveSoon);
  // Requests already waiting at the start get a full wait too.
  for (const request of clubs.allRequests()) approveSoon(request);
  clubs.founded.add((club) => ctx.clock.after(NEWCOMERS_MS, () => sendNewcomers(club)));
}
