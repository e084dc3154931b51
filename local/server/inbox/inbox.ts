/*
 * Keeps system messages in one collection, addressed to one player or to everyone, and beside it
 * one number per player and section: the id of the newest message fetched so far. Senders pack
 * their fields into JSON text and append a row. Readers merge the shared rows with the player's
 * own, keep one section and put the highest id first. Fetching the list moves the mark, so a count
 * of unread messages only tells something if it is asked for before the list.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { ENoticeType, ESystemMessage } from '#protocol/message-kinds.ts';
import type { SystemMessage } from '#protocol/replies/inbox.ts';
import { type Context, Service } from '../context.ts';

export const LOBBY = GameKind.unknown;

/** The lobby and each hall have a list of their own. */
export type Section = typeof LOBBY | PlayableKind;

interface Letter extends SystemMessage {
  id: number;
  to: string;
  section: Section;
}

const EVERYONE = '*';

const GREETINGS: readonly (readonly [Section, string])[] = [
  [LOBBY, '欢迎来到枰澜！六艺同枰，静候落子。'],
  [GameKind.go, '围棋大厅已开放，愿您手谈愉快。'],
  [GameKind.cchess, '象棋大厅已开放，楚河汉界，等您来战。'],
  [GameKind.chess, '国际象棋大厅已开放，祝您旗开得胜。'],
  [GameKind.checkers, '国际跳棋大厅已开放，祝您步步争先。'],
  [GameKind.gobang, '五子棋大厅已开放，祝您妙手连珠。'],
  [GameKind.sudoku, '数独大厅已开放，九宫之内，自有乾坤。'],
];

const FAIR_PLAY = '请尊重对手，文明对弈。<br/>对局中不得借助软件或他人，违者成绩无效。';

/** System messages, to one player or to all, and how far each player has read. */
export class Inbox extends Service {
  private readonly letters = this.db.collection<Letter>('inbox');
  private readonly lastRead = this.db.collection<number>('inbox_read');

  constructor(ctx: Context) {
    super(ctx);
    // The collections above are ready here, since field initialisers run right after `super`. Each
    // section gets the notice first and the greeting second, so with growing ids the greeting is
    // listed above the notice.
    this.db.seed('inbox', () => {
      for (const [section, greeting] of GREETINGS) {
        this.announce(section, '文明对弈公约', FAIR_PLAY);
        this.send(EVERYONE, section, ESystemMessage.SYSTEM, greeting);
      }
    });
  }

  /** `text` is markup. */
  send(to: string, section: Section, type: ESystemMessage, text: string): void {
    const now = this.clock.now();
    const isReply = type === ESystemMessage.FEEDBACK || type === ESystemMessage.STATE;
    // A STATE message gets `content`, `createAt` and `judgeTime`, a FEEDBACK message the first
    // two, and other types have the text as `title` with `createAt`.
    const judged = type === ESystemMessage.STATE ? { judgeTime: now } : {};
    this.post(to, section, type, { [isReply ? 'content' : 'title']: text, createAt: now, ...judged });
  }

  /** A message to everyone that opens as a notice. There `title` is the text and `content` the heading. */
  announce(section: Section, heading: string, text: string): void {
    const data = { type: ENoticeType.HALL_NOTICE, title: text, content: heading, createAt: this.clock.now() };
    this.post(EVERYONE, section, ESystemMessage.SYSTEM, data);
  }

  /** Newest first. They then count as read. */
  read(playerId: string, section: Section): SystemMessage[] {
    const letters = this.lettersOf(playerId, section);
    // The list is sorted, so its first id is the highest. An empty section stores 0, which leaves
    // any later message with a positive id unread.
    this.lastRead.put(`${playerId}:${section}`, letters[0]?.id ?? 0);
    return letters.map(({ type, data }) => ({ type, data }));
  }

  unread(playerId: string, section: Section): number {
    const lastRead = this.lastRead.get(`${playerId}:${section}`) ?? 0;
    return this.lettersOf(playerId, section).filter(({ id }) => id > lastRead).length;
  }

  private lettersOf(playerId: string, section: Section): Letter[] {
    // Two lists are joined here, so the sort is what puts shared and personal messages in one
    // order; `read` relies on it for its mark.
    return [...this.letters.where('to', EVERYONE), ...this.letters.where('to', playerId)]
      .filter((letter) => letter.section === section)
      .sort((a, b) => b.id - a.id);
  }

  private post(to: string, section: Section, type: ESystemMessage, data: object): void {
    this.letters.add((id) => ({ id, to, section, type, data: JSON.stringify(data) }));
  }
}
