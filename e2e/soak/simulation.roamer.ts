import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { soak } from './frame.ts';

const ROUNDS = 50;

soak({
  name: 'simulation',
  figures: ['batches of 50 rounds'],

  /** The simulation needs no browser: a process of its own plays the rounds of this seed. */
  async roam({ seed, count }) {
    // The build of the app has left this one set to "production".
    const own = { NODE_ENV: 'test', ROAM_FROM: String(seed * ROUNDS), ROAM_COUNT: String(ROUNDS) };
    const env = { ...process.env, ...own };
    const run = promisify(execFile)('npx', ['vitest', 'run', 'local/simulation/roam'], { env, maxBuffer: 2 ** 26 });
    const { stdout } = await run.catch(({ stdout, stderr }) => {
      throw new Error(`${stdout}${stderr}`);
    });
    console.log(/\d+ rounds: .*/.exec(stdout)?.[0]);
    count('batches of 50 rounds');
  },
});
