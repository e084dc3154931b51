/*
 * Keeps the maintenance state and the lobby announcement as database settings. A change of the
 * maintenance state is pushed to everyone online, and a player who logs in while it lasts is told
 * at once. The lobby announcement is only stored here and not pushed.
 */
import { GameOp } from '#protocol/operations.ts';
import { type HallNotice, type MaintenanceNotice, MaintenanceStatus } from '#protocol/replies/notices.ts';
import { type Context, Service } from '../context.ts';
import { Hub } from './hub.ts';

const MAINTENANCE_TEXTS = {
  title: '停服维护公告',
  preTip: '服务器即将停服维护，暂时不能开始新的对局',
  appTip: '亲爱的棋友：<br/>服务器正在维护，期间暂时无法登录。给您带来不便，敬请谅解。',
};

const WELCOME = {
  title: '欢迎来到枰澜',
  content:
    '亲爱的棋友：<br/>围棋、象棋、国际象棋、国际跳棋、五子棋与数独，六艺同枰，静候落子。<br/>请文明对弈，尊重对手。祝您棋运亨通！',
};

/** The maintenance state and the lobby announcement. */
export class Announcements extends Service {
  private readonly hub = this.ctx.service(Hub);

  constructor(ctx: Context) {
    super(ctx);
    this.hub.onLogin((playerId) => {
      if (this.maintenance.status !== MaintenanceStatus.none) this.tell([playerId]);
    });
  }

  get maintenance(): MaintenanceNotice {
    return this.db.setting<MaintenanceNotice>('maintenance') ?? { status: MaintenanceStatus.none };
  }

  setMaintenance(status: MaintenanceStatus): void {
    const hasTexts = status !== MaintenanceStatus.none;
    // Stored before `tell`, which reads the state back from the database.
    this.db.setSetting('maintenance', hasTexts ? { ...MAINTENANCE_TEXTS, status } : { status });
    this.tell(this.hub.onlinePlayers);
  }

  get hallNotice(): HallNotice | null {
    return this.db.setting<HallNotice>('hallNotice') ?? null;
  }

  /** Rewriting the announcement makes everyone see it once more. */
  setHallNotice(title: string, content: string): void {
    const now = this.clock.now();
    const { msgId = `notice${now}`, createAt, updateAt = createAt } = this.hallNotice ?? {};
    // The first writing sets only `createAt`. Later ones keep it and the `msgId` and move
    // `updateAt` forward by at least 1: a notice created at 1000 and rewritten in the same
    // millisecond gets 1001.
    const times = updateAt === undefined ? { createAt: now } : { createAt, updateAt: Math.max(now, updateAt + 1) };
    this.db.setSetting('hallNotice', { msgId, title, content, ...times });
  }

  seed(): void {
    this.db.seed('hallNotice', () => this.setHallNotice(WELCOME.title, WELCOME.content));
  }

  private tell(playerIds: readonly string[]): void {
    const body = this.maintenance;
    this.hub.push(playerIds, { op: GameOp.STOP_SERVER_NOTICE, body });
    // Players are sent out only when the service has stopped, and after the notice that tells them
    // why.
    if (body.status === MaintenanceStatus.stopped) this.hub.push(playerIds, { op: GameOp.OUT });
  }
}
