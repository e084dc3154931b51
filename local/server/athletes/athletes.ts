/*
 * Keeps registered athletes and open applications in two collections under the same key of player
 * and game. Both a first application and a change of level end in file, which stores the
 * application and opens a review. The verdict comes back through onVerdict, which either writes
 * the refusal onto the application or turns it into the registered record.
 */
import type { DsportsManParam, DsportsmanInfo } from '#protocol/athletes.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { AuditStatus } from '#protocol/sudoku-exams.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { Review } from '../review.ts';

/** What an application says. */
export interface Particulars extends Omit<DsportsManParam, 'type' | 'number' | 'phoneCode'> {
  name: string;
  level: number;
}

interface Filed extends Particulars {
  playerId: string;
  kind: GameKind;
}

const keyOf = (playerId: string, kind: GameKind) => `${playerId}:${kind}`;

/** Who is a registered athlete of a game, and who has applied. Some competitions admit nobody else. */
export class Athletes extends Service {
  private readonly registered = this.db.collection<Filed & { number: string }>('athletes');
  /** Waiting or refused: a passed one has become the athlete's record. */
  private readonly applications = this.db.collection<Filed & { refusal?: string }>('athlete_applications');
  /** Only counted, so that no number is given twice. */
  private readonly serials = this.db.collection<number>('athlete_serials');
  /**
   * The review knows an application only by its key, and the same key finds both the application
   * and the record when the verdict arrives.
   */
  private readonly review = new Review(this.ctx, 'athletes', (key, reason) => this.onVerdict(key, reason));

  isRegistered(playerId: string, kind: GameKind): boolean {
    return this.registered.get(keyOf(playerId, kind)) !== undefined;
  }

  /**
   * A player may have both a record and an application, for instance while a change of level
   * waits. The outer level is then the valid one and the inner level the requested one.
   */
  find(playerId: string, type: GameKind): DsportsmanInfo {
    const { name, level, number } = this.registered.get(keyOf(playerId, type)) ?? {};
    const application = this.applications.get(keyOf(playerId, type));
    const sportsmanApply = application && {
      state: application.refusal ? AuditStatus.refused : AuditStatus.waiting,
      name: application.name,
      level: application.level,
      content: application.refusal,
      number,
      type,
    };
    return { attestation: Number(number !== undefined), name, level, number, type, sportsmanApply };
  }

  apply(playerId: string, kind: GameKind, particulars: Particulars): void {
    if (this.isRegistered(playerId, kind)) refuse('你已是认证运动员');
    this.file({ ...particulars, playerId, kind });
  }

  /**
   * The whole record is filed again with the new level, so name and papers carry over. The old
   * level stays valid until the verdict.
   */
  changeLevel(playerId: string, kind: GameKind, change: { level: number; url?: string }): void {
    const athlete = this.registered.get(keyOf(playerId, kind)) ?? refuse('你还不是认证运动员');
    if (change.level === athlete.level) refuse('所选段位与当前段位相同');
    this.file({ ...athlete, ...change });
  }

  decide(playerId: string, kind: GameKind, reason?: string): void {
    this.review.decide(keyOf(playerId, kind), reason);
  }

  forget(playerId: string): void {
    // The keys of the reviews are read from the applications, so this must run before they are
    // removed.
    for (const { kind } of this.applications.where('playerId', playerId)) this.review.withdraw(keyOf(playerId, kind));
    this.applications.removeWhere('playerId', playerId);
    this.registered.removeWhere('playerId', playerId);
  }

  private file(application: Filed): void {
    const key = keyOf(application.playerId, application.kind);
    const earlier = this.applications.get(key);
    // Only a waiting application blocks a new one. A refused one is overwritten under the same
    // key, and its refusal goes with it.
    if (earlier && !earlier.refusal) refuse('已有申请正在审核中');
    this.db.transaction(() => {
      this.applications.put(key, application);
      this.review.open(key);
    });
  }

  private onVerdict(key: string, refusal: string): void {
    const application = this.applications.get(key);
    // An application that has been removed in the meantime leaves nothing to decide.
    if (!application) return;
    if (refusal) {
      this.applications.put(key, { ...application, refusal });
      return;
    }
    // An athlete who changes level keeps his number. A first pass draws a serial, so serial 7
    // gives PL100007.
    const number = this.registered.get(key)?.number ?? `PL${100_000 + this.serials.add((serial) => serial)}`;
    this.registered.put(key, { ...application, number });
    this.applications.remove(key);
  }
}
