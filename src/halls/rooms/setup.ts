/*
 * Importing this starts handing each incoming FIGHT_INVITE to the shared invitation handler.
 */
import { Owner } from '#engine/owner.ts';
import { hear } from '#net/socket/hear.ts';
import { GameOp } from '#protocol/operations.ts';
import { frinedsInteration } from './invitation.ts';

hear(new Owner(), GameOp.FIGHT_INVITE, (_, message) => frinedsInteration.friendsInvite(message));
