/*
 * Importing this module gives the play code its way back to a club's table.
 */
import { playPorts } from '#play/ports.ts';
import { returnToClubTable } from './clubs.ts';

playPorts.returnToClubTable = (game) => void returnToClubTable(game);
