import { netPorts } from '#net/ports.ts';
import { frinedsInteration } from './invitation.ts';

netPorts.friendsInvite = (message) => frinedsInteration.friendsInvite(message);
