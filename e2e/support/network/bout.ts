import { expect } from '@playwright/test';
import { GameOp } from '#protocol/operations.ts';
import type { Random } from '#rules/opponent.ts';
import { outcomeOf } from '#server/game/game.ts';
import { Games } from '#server/game/games.ts';
import type { Table } from '#server/game/table.ts';
import type { Harness } from '#server/testing/harness.ts';
import { openPlayer, type Player } from '../../fixtures.ts';
import type { Device, Stage } from '../stage.ts';
import type { OnlineGame } from './games.ts';
import { Link } from './link.ts';

export interface Side {
  player: Player;
  link: Link;
}

/** A reconnection and two resynchronisations fit into it. */
const RECOVERY_MS = 15_000;
const STEP_MS = 900;
const MOVE_GUARD_MS = 5000;
const MOVE_ATTEMPTS = 4;
/** A clock starts when its message arrives. Outages last longer than this, so one that missed them is still caught. */
const CLOCK_TOLERANCE_S = 6;
const LONG_CLOCKS = { tm: 3000, step: 900 };
const PLAQUES = { win: '胜利', loss: '失败', draw: '和棋', void: '无效' };

/** Real time goes on in a journey, and a slow machine must not lose a game on time. */
function lengthenClocks({ game: { terms, seats } }: Table): void {
  const { st, pst } = terms.setup;
  Object.assign(terms.setup, { tm: LONG_CLOCKS.tm, st: st && LONG_CLOCKS.step, pst: pst && LONG_CLOCKS.step });
  for (const seat of seats) seat.timeLeft = LONG_CLOCKS.tm * 1000;
}

/** Two players of one game, each on a link of his own, and what the server says they should see. */
export class Bout {
  /** Who has missed the end, and is shown the recording in place of the result. */
  reviewer: Side | undefined;
  private gameId = '';
  private movesBefore = 0;

  private constructor(
    readonly game: OnlineGame,
    readonly server: Harness,
    readonly stage: Stage,
    private readonly random: Random,
    readonly sides: readonly [Side, Side],
  ) {}

  /** Both stand in the game's hall. */
  static async open(game: OnlineGame, server: Harness, stage: Stage, random: Random): Promise<Bout> {
    await server.control('game/house', { joins: false });
    await server.control('game/checks', { bringNews: true });
    const arrive = async (): Promise<Side> => {
      const link = new Link(server.url);
      const player = await openPlayer(stage, server, { record: { goldCoin: 5000 }, prepare: link.attach });
      await game.enter(player);
      return { player, link };
    };
    const bout = new Bout(game, server, stage, random, await Promise.all([arrive(), arrive()]));
    bout.followGames();
    return bout;
  }

  get isOn(): boolean {
    return !!this.gameId && this.table.isPlaying;
  }

  /** In a game without turns they take turns all the same. */
  get mover(): Side {
    const { rules, game } = this.table;
    const seat = this.table.seatOfColor(rules.turn());
    const isFirst = seat ? seat.playerId === this.sides[0].player.playerId : game.step % 2 === 0;
    return this.sides[isFirst ? 0 : 1];
  }

  get waiter(): Side {
    return this.sides[this.mover === this.sides[0] ? 1 : 0];
  }

  private get table(): Table {
    return this.server.service(Games).get(this.gameId);
  }

  private get movesDelivered(): number {
    return this.sides.flatMap(({ link }) => link.delivered).filter((op) => op === GameOp.MOVE).length;
  }

  async search({ player }: Side): Promise<void> {
    for (const button of this.game.search) await player.tap(button);
  }

  /** Taps a move, whatever becomes of it. */
  tapMove({ player }: Side, device: Device = player): Promise<void> {
    return this.game.move(device, this.table.record(player.playerId), this.random);
  }

  /** Until the move leaves the page: for a while after a lost move, the app holds the next one back. */
  async move(side = this.mover): Promise<void> {
    const { sent } = side.link;
    const before = sent.length;
    for (let attempt = 0; attempt < MOVE_ATTEMPTS; attempt++) {
      await this.tapMove(side);
      await this.stage.advance(1);
      if (!sent.includes(GameOp.MOVE, before)) await this.stage.advance(MOVE_GUARD_MS);
      if (sent.includes(GameOp.MOVE, before)) return this.expectMovesPlayed();
    }
    throw new Error('The board takes no move');
  }

  async resign({ player }: Side): Promise<void> {
    await this.game.resign(player);
    await expect.poll(() => this.isOn, { message: 'the resignation arrives' }).toBe(false);
  }

  async restartServer(downMs: number): Promise<void> {
    // Fonts and pictures come from the same server.
    this.stage.problems.allow(/^Failed to load \(net::ERR_(CONNECTION|EMPTY_RESPONSE)/);
    await this.server.restart(() => this.stage.advance(downMs));
    this.followGames();
  }

  /** Lets time pass, with the links restored, until both screens show what the server has. */
  async expectInStep(): Promise<void> {
    for (const { link } of this.sides) link.restore();
    await this.stage.advance(1);
    let found = await this.divergences();
    for (let waited = 0; waited < RECOVERY_MS && found.length > 0; waited += STEP_MS) {
      await this.stage.advance(STEP_MS);
      found = await this.divergences();
    }
    // Time does not wait for everything, such as a page that is loading.
    if (found.length > 0) await expect.poll(() => this.divergences(), { message: 'divergences' }).toEqual([]);
    await this.expectMovesPlayed();
  }

  private followGames(): void {
    this.server.service(Games).started.add((table) => {
      if (!table.seatOf(this.sides[0].player.playerId)) return;
      lengthenClocks(table);
      this.gameId = table.id;
      this.movesBefore = this.movesDelivered;
    });
  }

  private expectMovesPlayed(): Promise<void> {
    const unplayed = () => this.movesDelivered - this.movesBefore - this.table.game.step;
    return expect.poll(unplayed, { message: 'each move that arrived is played once', intervals: [20] }).toBe(0);
  }

  private async divergences(): Promise<string[]> {
    const ofSide = async (side: Side, index: number) =>
      (await this.divergencesOf(side)).map((text) => `player ${index}: ${text}`);
    return (await Promise.all(this.sides.map(ofSide))).flat();
  }

  private async divergencesOf({ player, link }: Side): Promise<string[]> {
    const { playerId } = player;
    // After three attempts the app asks before it connects again, and a change of rank comes before the result.
    const prompt = player.page.locator('[data-name="box_rank"], button:text-is("重新连接")').last();
    if (await prompt.isVisible()) {
      await prompt.click();
      return ['a prompt is open'];
    }
    if (!link.isLoggedIn) return ['offline'];
    if (!this.gameId) return ['no game'];
    if (player === this.reviewer?.player) {
      const [reviews, results] = [
        await player.control('btn_rMore').count(),
        await player.control('box_result').count(),
      ];
      return reviews && !results ? [] : ['no review'];
    }
    const { table, game } = this;
    const expected = () => game.expected(table.record(playerId), playerId, table.game.turn?.color);
    const [before, shown, after] = [expected(), await game.shown(player), expected()];
    const found = (['position', 'counters', 'canMove'] as const)
      .filter((part) => String(shown[part]) !== String(after[part]))
      .map((part) => `${part} is ${shown[part]} for ${after[part]}`);

    const { result } = table.game;
    const seat = table.seatOf(playerId);
    const plaques = await player.control('box_result').allTextContents();
    const plaque = result && seat ? PLAQUES[outcomeOf(result, seat)] : undefined;
    if (plaque ? !plaques[0]?.includes(plaque) : plaques.length > 0) found.push(`result is ${plaques} for ${plaque}`);

    const isNear = (seconds: number, index: number) =>
      seconds <= Number(before.clocks[index]) + CLOCK_TOLERANCE_S &&
      seconds >= Number(after.clocks[index]) - CLOCK_TOLERANCE_S;
    const clocksAgree = shown.clocks.length === after.clocks.length && shown.clocks.every(isNear);
    if (!result && !clocksAgree) found.push(`clocks are ${shown.clocks} for ${after.clocks}`);
    return found;
  }
}
