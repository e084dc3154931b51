import { observable } from '#engine/observable.ts';

class Uncaught {
  /** How many errors have gone uncaught in this run. */
  @observable count = 0;
}

export const uncaught = new Uncaught();
