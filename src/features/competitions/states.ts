import { DMatchState } from '#protocol/competitions.ts';

export type StateAction = 'sign' | 'form' | 'info' | 'athlete' | 'realName' | 'enter' | 'pay' | 'arena';

interface StateRow {
  cell: 'green' | 'yellow' | 'blue' | 'grey';
  /** The detail screen's button; without it, it is disabled. */
  button?: 'go' | 'wait';
  action?: StateAction;
  /** When an unsigned undertaking opens: as the screen does, and at a tap. */
  undertaking?: { onOpening: boolean; onTap: boolean };
}

const ALWAYS = { onOpening: true, onTap: true };
const step = (action?: StateAction): StateRow => ({ cell: 'green', button: 'go', action, undertaking: ALWAYS });
const WAITING: StateRow = { cell: 'yellow', button: 'wait' };

const STATES: Partial<Record<DMatchState, StateRow>> = {
  [DMatchState.SIGN]: { ...step('sign'), undertaking: { onOpening: false, onTap: true } },
  [DMatchState.START]: step('enter'),
  [DMatchState.FORM_WAIT]: step('form'),
  [DMatchState.INFO_WAIT]: step('info'),
  [DMatchState.AUTH_WAIT]: step('realName'),
  [DMatchState.AUTH_ATHLETE_WAIT]: { ...step('athlete'), cell: 'grey' },
  [DMatchState.AUDIT_FAIL]: step(),
  [DMatchState.UNSTART]: { ...WAITING, action: 'arena', undertaking: { onOpening: true, onTap: false } },
  [DMatchState.PAY_WAIT]: { ...WAITING, action: 'pay' },
  [DMatchState.PAY_TIMEOUT]: WAITING,
  [DMatchState.PAY_FAIL]: WAITING,
  [DMatchState.AUDIT_WAIT]: WAITING,
  [DMatchState.FULL]: WAITING,
  [DMatchState.AGAINSTING]: { cell: 'blue', button: 'go', action: 'enter' },
};

const ENTERED = [
  DMatchState.PAY_WAIT,
  DMatchState.PAY_TIMEOUT,
  DMatchState.PAY_FAIL,
  DMatchState.INFO_WAIT,
  DMatchState.AUDIT_WAIT,
  DMatchState.AUDIT_FAIL,
  DMatchState.UNSTART,
  DMatchState.START,
  DMatchState.AGAINSTING,
];

/** `NONE_STATE` is an answer that says nothing. */
const UNPAID = [DMatchState.PAY_WAIT, DMatchState.PAY_TIMEOUT, DMatchState.PAY_FAIL, DMatchState.NONE_STATE];

/** False also where the state does not tell. */
export const hasSignedUp = (state: DMatchState): boolean => ENTERED.includes(state);

export const isUnpaid = (state: DMatchState): boolean => UNPAID.includes(state);

/** How a state looks in the lists and on the detail screen, and what a tap does in it. */
export const stateRow = (state: DMatchState): StateRow => STATES[state] ?? { cell: 'grey' };
