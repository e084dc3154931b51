/*
 * Links a club's desks to the games played at them. A desk's rule, book and password become a
 * game's terms, the started game's id is written back to the desk, and a game handed to record
 * becomes a row in the club's list. That stored id is the one link from desk to game, so release
 * finds the game to leave through it. Rows hold copies of the players' names, which rename has to
 * refresh.
 */
import { otherColor, ServerColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { DClubGameRecord } from '#protocol/replies/clubs.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { Books } from '../books/module.ts';
import { Service } from '../context.ts';
import type { Game, Terms } from '../game/game.ts';
import { Games } from '../game/games.ts';
import { pluginOf } from '../game/plugins.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Audience } from './audience.ts';
import type { Club } from './clubs.ts';
import { type Desk, Desks } from './desks.ts';

/**
 * A desk without a rule gives undefined for the three times, and one without a book gives no start
 * position. A password makes the game secluded. Desk 3 of a club titled X is called "X 第3桌".
 */
export function termsAt({ title }: Club, { kind, serial, rule, book, password }: Desk): Terms {
  return {
    kind,
    gt: GameGt.CLUB,
    title: `${title} 第${serial}桌`,
    setup: { tm: rule?.gameTime, st: rule?.stepTime, at: rule?.awardTime },
    rated: false,
    start: book?.start,
    secluded: !!password,
  };
}

interface FinishedGame extends DClubGameRecord {
  gameId: string;
  clubId: number;
  whiteId?: string;
  blackId?: string;
}

/**
 * Turns the parser's exception into a refusal that the player can read.
 */
function readBook(text: string) {
  try {
    return readPgnRecord(text);
  } catch {
    return refuse('该棋谱无法读取');
  }
}

/** The games at the clubs' desks: where they begin from, their start, and the list of the finished ones. */
export class ClubGames extends Service {
  private readonly games = this.ctx.service(Games);
  private readonly desks = this.ctx.service(Desks);
  private readonly finished = this.db.collection<FinishedGame>('club_games');

  chooseBook(desk: Desk, playerId: string, bookId: number): void {
    if (desk.sitters[0]?.playerId !== playerId) refuse('先入座的玩家才能选择棋谱');
    if (desk.playing) refuse('对局已开始');
    const { type, chessBook } = this.ctx.service(Books).owned(playerId, bookId);
    // A book of another kind, a kind whose plugin has no startOf, and a book that yields no start
    // all end in a falsy value. The refusal below is then thrown before save runs, so the desk
    // keeps the book it had.
    const start = type === desk.kind && pluginOf(desk.kind).startOf?.(readBook(chessBook));
    this.desks.save({ ...desk, book: { id: bookId, start: start || refuse('棋谱不存在') } });
  }

  start(club: Club, desk: Desk): void {
    const terms = termsAt(club, desk);
    // A person takes the two sides in turn, whoever he meets.
    const lead = desk.sitters.find(({ house }) => !house)?.playerId ?? '';
    // The colour is worked out for the first sitter who is not a house player, and the other
    // sitter gets the opposite one.
    const color = this.games.nextColor(lead, terms);
    const sitters = desk.sitters.map(({ playerId }) => ({
      playerId,
      color: playerId === lead ? color : otherColor(color),
    }));
    // The game and the desk's pointer to it are stored together, so a failed save leaves no game
    // that its desk does not know.
    const table = this.db.transaction(() => {
      const begun = this.games.start(terms, sitters, GameOp.CLUB_GAME_START);
      this.desks.save({ ...desk, gameId: begun.id, playing: true });
      return begun;
    });
    // Watchers are told after the transaction, once the game is stored. The desk here is still the
    // copy from before the save, so its gameId names the previous game, and release takes the
    // watcher out of that one before he enters the new one.
    for (const watcher of this.ctx.service(Audience).watchers(desk)) {
      table.tell(watcher, GameOp.CLUB_GAME_START, table.record(watcher));
      this.release(desk, watcher);
      this.games.enter(table, watcher);
    }
  }

  /** Takes him out of the desk's last game, which his own LEAVE may not name. */
  release({ gameId }: Desk, playerId: string): void {
    const table = this.games.all().find(({ id }) => id === gameId);
    if (table) this.games.leave(table, playerId);
  }

  record({ clubId, serial }: Desk, { id, terms, createdAt, seats, result }: Game): void {
    const idOf = (color: ServerColor) => seats.find((each) => each.color === color)?.playerId;
    const [whiteId, blackId] = [idOf(ServerColor.White), idOf(ServerColor.Black)];
    // The game's id is the key, so recording a game twice replaces its row.
    this.finished.put(id, {
      clubId,
      gameId: id,
      type: terms.kind,
      startAt: createdAt,
      whiteId,
      blackId,
      playerWhite: whiteId && this.nameOf(whiteId),
      playerBlack: blackId && this.nameOf(blackId),
      deskId: serial,
      resultStr: result?.summary ?? '',
    });
  }

  /** Newest first. */
  of(clubId: number): DClubGameRecord[] {
    return this.finished.where('clubId', clubId).sort((a, b) => b.startAt - a.startAt);
  }

  forget(clubId: number): void {
    this.finished.removeWhere('clubId', clubId);
  }

  /** Puts a player's present name on his finished games. */
  rename(playerId: string): void {
    const name = this.nameOf(playerId);
    // Each colour has its own id field, so his games as White and as Black are found in two
    // passes.
    for (const game of this.finished.where('whiteId', playerId))
      this.finished.put(game.gameId, { ...game, playerWhite: name });
    for (const game of this.finished.where('blackId', playerId))
      this.finished.put(game.gameId, { ...game, playerBlack: name });
  }

  private nameOf(playerId: string): string {
    return this.ctx.service(Players).get(playerId).nickName;
  }
}
