import { Service } from '../context.ts';
import { refuse } from '../reply.ts';

interface Said {
  playerId: string;
  content: string;
}

type Finder = (msgId: number, reporterId: string) => Said | undefined;

export interface Report {
  reporterId: string;
  type: number;
  msgId: number;
  authorId: string;
  content: string;
  createAt: number;
}

/** What players have reported of each other's words. A second report of the same message replaces the first. */
export class Reports extends Service {
  private readonly reports = this.db.collection<Report>('reports');
  private readonly finders = new Map<number, Finder>();

  /** Each subject whose messages can be reported says how to find them. */
  accept(type: number, find: Finder): void {
    this.finders.set(type, find);
  }

  file(reporterId: string, type: number, msgId: number): void {
    const { playerId: authorId, content } = this.finders.get(type)?.(msgId, reporterId) ?? refuse('该消息不存在');
    const report = { reporterId, type, msgId, authorId, content, createAt: this.clock.now() };
    this.reports.put(`${reporterId}:${type}:${msgId}`, report);
  }

  against(authorId: string): Report[] {
    return this.reports.where('authorId', authorId);
  }
}
