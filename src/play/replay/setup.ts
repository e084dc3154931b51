/*
 * Empties the record manager each time the account changes.
 */
import { onAccountChange } from '#core/user.ts';
import { RecordMgr } from './records.ts';

onAccountChange(() => RecordMgr.clear());
