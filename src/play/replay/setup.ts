import { UI_EVENT } from '#core/events.ts';
import { LoginMgr } from '#net/session/login.ts';
import { RecordMgr } from './records.ts';

LoginMgr.on(UI_EVENT.LOGIN_STATUS_CHANGE, RecordMgr, RecordMgr.clear);
