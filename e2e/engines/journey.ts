/*
 * Takes one visitor through the app in whatever browser drives him, with pictures taken by look on
 * the way. He logs in by the form, plays the board games from their halls, and then goes to the
 * gallery page, where screens are opened by name, the Sudoku last. What a player could not know,
 * such as the code sent by SMS or a puzzle's answer, is read from the server's services in this
 * same process.
 */
import { GameKind } from '#protocol/kinds.ts';
import { readCommand } from '#rules/sudoku/notation.ts';
import { SmsCodes } from '#server/accounts/sms.ts';
import { Games } from '#server/game/games.ts';
import type { Harness } from '#server/testing/harness.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import type { ScreenName } from '#ui/registry.ts';
import type {} from '../../local/gallery/open-screen.ts';
import { fill } from './in-page.ts';
import { until } from './until.ts';
import { named, type Visitor } from './visitor.ts';

/**
 * Used for the login on the server and for the one in the form, which makes both the same player.
 */
const MOBILE = '13912345678';

/** A player's first game of each kind gives him the first move. */
const BOARD_GAMES = [
  { game: 'cchess', points: ['H2', 'E2'] },
  { game: 'chess', points: ['e2', 'e4'] },
  { game: 'checkers', points: ['32', '28'] },
  { game: 'gobang', points: ['H8'], confirm: ['btn_pad_confirm'] },
  { game: 'go', points: ['Q16'], confirm: ['btn_pad_confirm'], choice: ['btn_ten_minutes'], menu: [] },
];

const screen = (name: string) => `[data-screen="${name}"]`;

async function logIn(me: Visitor, server: Harness): Promise<void> {
  await me.open(server.url);
  await me.tap('btn_agree');
  await me.see(named('input_phone'));
  await me.run(fill, named('input_phone'), MOBILE);
  await me.tap('button_code');
  // Asked for repeatedly, because the tap does not wait for the server to have made the code.
  const code = await until('the code is sent', async () => server.service(SmsCodes).lastCode(MOBILE));
  await me.run(fill, named('input_code'), code);
  await me.tap('checkbox_rule');
  await me.look('login');
  await me.tap('button_login');
  await me.see(screen('HallScene'));
}

async function playBoardGames(me: Visitor): Promise<void> {
  // The defaults fit a game without a pad or a choice of time, whose button to give up is in a
  // menu. Go sets its menu to an empty list, so there btn_give_up is tapped directly.
  for (const { game, points, confirm = [], choice = [], menu = ['btn_more'] } of BOARD_GAMES) {
    await me.tap(`btn_${game}`);
    await me.see(named('btn_fast_fight'));
    await me.look(`${game}-hall`);
    await me.tap('btn_fast_fight', ...choice);
    await me.see('[data-can-move="true"]');
    await me.look(`${game}-start`);
    await me.tapPoints(...points);
    await me.tap(...confirm);
    // The last point is where the piece ends up, e4 for chess. The player's move is the first, so
    // the house's answer makes the count 2.
    await me.see(`[data-at~="${points.at(-1)}"]`);
    // The menu's rows shift with the number of moves.
    await until('the house has answered', () =>
      me.run((at) => document.querySelector(at)?.textContent === '第2手', named('label_current_hand')),
    );
    await me.look(`${game}-move`);
    await me.tap(...menu, 'btn_give_up', 'btn_agree');
    await me.see(named('box_over'));
    await me.look(`${game}-result`);
    await me.tap('btn_back');
    // The board has to be gone before the next tap on btn_back, which is meant for the page
    // beneath it.
    await until('the game has closed', () => me.run(() => !document.querySelector('[data-can-move]')));
    // The choice of a time is a page of its own, which is still open.
    await me.tap('btn_back', ...choice.map(() => 'btn_back'));
    await me.reach(`btn_${game}`);
  }
}

async function show(me: Visitor, name: ScreenName): Promise<void> {
  // The function runs in the page and cannot see `name`, so it is handed over as an argument.
  // Returning to the lobby first keeps the screens from piling up.
  await me.run((wanted) => {
    window.gallery.backToLobby();
    return window.gallery.show(wanted);
  }, name);
  await me.see(screen(name));
}

async function playSudoku(me: Visitor, server: Harness, playerId: string): Promise<void> {
  await show(me, 'SudokuGame');
  await me.see('[data-can-move="true"]');
  // The first right answer for this very game gives both the cell and, as its first character, the
  // digit.
  const [cmd = ''] = answerKey(server.service(Games).playing(playerId)?.record(playerId).b).right;
  const entry = readCommand(cmd);
  const cell = `cell_${entry?.x}_${entry?.y}`;
  await me.tap(cell, `opt_${cmd.charAt(0)}`);
  // An empty cell gives an empty text, so this waits until something is written in it.
  await until('the digit stands', () => me.run((at) => document.querySelector(at)?.textContent, named(cell)));
  await me.look('sudoku-move');
}

/** Logs in, makes a move in each game, by way of its hall and back, and opens one screen of every other subject. */
export async function journey(me: Visitor, server: Harness): Promise<void> {
  // Logging in on the server first gives the playerId that playSudoku needs, and lets the rank be
  // set before the go hall is opened.
  const player = server.login({ mobile: MOBILE });
  await player.post('api/rank/update', { type: GameKind.go, rank: '18K' });
  await logIn(me, server);
  await me.look('lobby');
  await playBoardGames(me);
  await me.look('lobby-again');

  await me.open(`${server.url}/gallery.html?screen=HallScene`);
  // The address leads to another page, whose script sets window.gallery in its own time.
  await until('the gallery is there', () => me.run(() => 'gallery' in window));
  for (const name of await me.run(() => window.gallery.oneOfEachSubject())) {
    await show(me, name);
    await me.look(name);
  }
  await playSudoku(me, server, player.playerId);
}
