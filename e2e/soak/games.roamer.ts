/*
 * Plays whole online games between devices while connections and devices are disturbed, and checks
 * after each step that the two sides still agree. The seed decides the game, the faults and the
 * number of turns. Steps are kept by name, so a failure tells what led up to it.
 */
import { pick } from '../../local/simulation/moves.ts';
import { Bout } from '../support/network/bout.ts';
import { ENDINGS, type Faults, faultsOf, PAIRINGS, REMATCHES } from '../support/network/faults.ts';
import { ONLINE_GAMES } from '../support/network/games.ts';
import { soak } from './frame.ts';

const MOST_TURNS = 24;
const FAULTY_TURNS = 0.6;
const REMATCHED_GAMES = 0.5;

soak({
  name: 'games',
  figures: ['games', 'faults', 'divergences'],

  async roam({ seed, random, server, stage, count }) {
    const game = pick(ONLINE_GAMES, random);
    const bout = await Bout.open(game, server, stage, random);
    const story: string[] = [];
    // The name is noted before the step runs, so the story ends with the step that failed.
    const step = async (name: string, act: (bout: Bout) => Promise<unknown>) => {
      story.push(name);
      try {
        await act(bout);
        await bout.expectInStep();
      } catch (cause) {
        count('divergences');
        throw new Error(`${game.name}, seed ${seed}: ${story.join('; ')}`, { cause });
      }
    };
    const suffer = (faults: Faults) => {
      count('faults');
      return step(...pick(Object.entries(faults), random));
    };

    // The first game begins with one of the pairings, later ones with a rematch. Without a
    // reviewer a rematch follows about half the time; otherwise start turns false and the loop
    // ends.
    for (
      let start: Faults | false = PAIRINGS;
      start;
      start = !bout.reviewer && random() < REMATCHED_GAMES && REMATCHES
    ) {
      await suffer(start);
      // The number need not be whole: 2.5 allows three turns. A game that ends by itself stops the
      // loop early.
      for (let turns = random() * MOST_TURNS; turns > 0 && bout.isOn; turns--) {
        await (random() < FAULTY_TURNS ? suffer(faultsOf(game)) : step('a move', () => bout.move()));
      }
      // A game that outlasted its turns is brought to an end, so that it can be counted and played
      // again.
      if (bout.isOn) await suffer(ENDINGS);
      count('games');
    }
  },
});
