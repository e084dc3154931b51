/*
 * Stores the books of each player and serves them over HTTP. Whatever touches an existing book
 * goes through owned first, which checks that it belongs to the player. Saving without an id adds
 * a book, and saving with one overwrites it.
 */
import { GameKind } from '#protocol/kinds.ts';
import { type ChessBook, MAX_BOOK_TITLE } from '#protocol/replies/books.ts';
import { type Context, Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';

const KINDS = [GameKind.cchess, GameKind.chess];
export const MAX_RECORD = 20_000;

interface StoredBook extends Omit<ChessBook, 'bookId'> {
  playerId: string;
  type: GameKind;
}

type Content = Pick<StoredBook, 'type' | 'title' | 'chessBook'>;

/** Every player's own library of positions. */
export class Books extends Service {
  private readonly books = this.db.collection<StoredBook>('chess_books');

  /** Newest first. */
  list(playerId: string, type: GameKind): ChessBook[] {
    return this.books
      .where('playerId', playerId)
      .filter((book) => book.type === type)
      .sort((a, b) => b.id - a.id)
      .map(({ id, title, chessBook, createTime }) => ({ id, bookId: id, title, chessBook, createTime }));
  }

  /** Another player's book is refused like one that does not exist. */
  owned(playerId: string, id: number): StoredBook {
    const book = this.books.get(id);
    return book?.playerId === playerId ? book : refuse('棋谱不存在');
  }

  /**
   * The fields are picked one by one because copy passes a whole stored book. Its old id and
   * creation time are dropped here, and the new book gets its own.
   */
  add(playerId: string, { type, title, chessBook }: Content): number {
    return this.books.add((id) => ({ id, playerId, type, title, chessBook, createTime: this.clock.now() })).id;
  }

  overwrite(playerId: string, id: number, content: Content): number {
    const book = this.owned(playerId, id);
    // A book cannot move to another game. The attempt is answered as if the book did not exist.
    if (book.type !== content.type) refuse('棋谱不存在');
    // The content has no id, owner or creation time, so those of the old book remain.
    this.books.put(id, { ...book, ...content });
    return id;
  }

  copy(playerId: string, id: number): number {
    const book = this.owned(playerId, id);
    const suffix = ' 副本';
    // The title is cut first so that the suffix always fits. With a limit of 20, the three
    // characters of the suffix leave 17 for the old title.
    return this.add(playerId, { ...book, title: book.title.slice(0, MAX_BOOK_TITLE - suffix.length) + suffix });
  }

  remove(playerId: string, id: number): void {
    // Looking the book up through owned refuses a stranger before anything is removed.
    this.books.remove(this.owned(playerId, id).id);
  }

  forget(playerId: string): void {
    this.books.removeWhere('playerId', playerId);
  }
}

export default function bookRoutes(routes: Routes, ctx: Context): void {
  const books = () => ctx.service(Books);
  ctx.service(Players).deleted.add((playerId) => books().forget(playerId));

  routes.get('api/player/chessBook/list', ({ player, params }) => ({
    list: params.page(books().list(player.playerId, params.kind('type'))),
  }));
  routes.post('api/player/chessBook/save', ({ player: { playerId }, params }) => {
    const type = params.kind('type');
    // Checked before the id is looked at, so neither a new book nor an overwritten one can have
    // another kind.
    if (!KINDS.includes(type)) refuse('该棋种不支持棋谱');
    const content = {
      type,
      title: params.text('title', MAX_BOOK_TITLE),
      chessBook: params.text('chessBook', MAX_RECORD),
    };
    const id = params.optionalInt('id');
    // Only a missing id means a new book. An id of 0 would still go to overwrite.
    return id === undefined ? books().add(playerId, content) : books().overwrite(playerId, id, content);
  });
  routes.get('api/player/chessBook/copy', ({ player, params }) => books().copy(player.playerId, params.int('id')));
  routes.get('api/player/chessBook/del', ({ player, params }) => books().remove(player.playerId, params.int('id')));
}
