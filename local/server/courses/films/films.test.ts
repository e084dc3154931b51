/*
 * Plays each board film's script under the rules of its game and compares the end with what the
 * captions say. CLAIMS is keyed by film title, so a new script needs an entry there or its test
 * fails. Two further tests check the points that the captions call forbidden, and that each film
 * has its recorded file.
 */
import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { judgeFoul } from '#rules/gobang/judge.ts';
import { FoulVerdict } from '#rules/gobang/model.ts';
import { filmFile } from '../../lessons/reels.ts';
import { FILMS } from './films.ts';
import { gobangStoneOf, REPLAYS } from './replay.ts';
import { SCRIPTS, words } from './scripts.ts';

/** What each film's captions claim: a win, or how many pieces have left the board. */
const CLAIMS: Record<string, number | 'won'> = {
  气与提子: 1,
  打吃与逃子: 0,
  双打吃: 1,
  征子: 7,
  枷吃: 3,
  倒扑: 4,
  打劫: 2,
  两眼做活: 0,
  重炮杀: 'won',
  马后炮: 'won',
  双车错: 'won',
  马的捉双: 1,
  底线杀: 'won',
  象的牵制: 2,
  连跳吃子: 3,
  弃一吃二: 3,
  升王与飞吃: 1,
  活三与活四: 'won',
  四三取胜: 'won',
  三三禁手: 0,
};

test.each(SCRIPTS)('$title is legal and ends as it claims', ({ kind, title, start, steps }) => {
  const game = REPLAYS[kind](start);
  let pieces = game.pieces().length;
  for (const move of steps.flatMap(({ moves }) => moves)) {
    expect(game.play(move), move).toBeDefined();
    // A stone placed adds a piece, so only captures make the count differ. The chess move Bb5 has
    // the same form as a stone, and the slash of a FEN start keeps it from being counted.
    if (/^[BW][a-i]\d$/.test(move) && !start.includes('/')) pieces++;
  }
  expect(game.isWon() ? 'won' : pieces - game.pieces().length).toBe(CLAIMS[title]);
});

test('the points that the films call forbidden are forbidden', () => {
  const startOf = (name: string) => SCRIPTS.find(({ title }) => title === name)?.start ?? '';
  const go = (name: string, moves: string) =>
    words(moves)
      .map(REPLAYS[GameKind.go](startOf(name)).play)
      .map(Boolean);
  expect(go('打劫', 'Bf5 We5')).toEqual([true, false]);
  expect(go('两眼做活', 'Bb1 Wa1 Wc1')).toEqual([true, false, false]);
  const verdict = (move: string) => judgeFoul(words(startOf('三三禁手')).map(gobangStoneOf), gobangStoneOf(move).pt);
  expect(verdict('Be5')).not.toBe(FoulVerdict.success);
  expect(verdict('Be8')).toBe(FoulVerdict.success);
});

test('every film has been recorded', () => {
  expect(FILMS.filter(({ id }) => !existsSync(filmFile(id)))).toEqual([]);
});
