/*
 * Follows a player's certification in one game on behalf of a hall. The hall calls start at a
 * showing and refresh afterwards; REFRESH_CHESS_AUTH then causes further refreshes. Each refresh
 * reads the audit, which feeds the dot, and then the granted rank, which sets a flag on DUser. A
 * tap on the entry opens the certification screen with the last audit read.
 */
import { BadgeCheck } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { AuditState } from '#protocol/replies/certification.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DChessAuth, DChessAuthRank } from '../certification/requests.ts';
import type { HallEntry } from './entry.ts';

export const CERTIFIED_FIELDS = { [GameKind.cchess]: 'isCchessAuth', [GameKind.chess]: 'isChessAuth' } as const;

/**
 * Without a state the fields are undefined, and the screen shows its form.
 */
export function showCertification(gameType: keyof typeof CERTIFIED_FIELDS, state: AuditState | null | undefined): void {
  const { status, reason, remind } = state ?? {};
  uicenter.show('UIChessAuth', UILayer.sceneTop, { data: { status, reason, remind, gameType } });
}

/** The player's certification as a hall follows it: the mark on the avatar, and a dot for a verdict not yet seen. */
export class Certification {
  private state: AuditState | undefined;
  @observable private unseen = false;

  readonly entry: HallEntry = {
    name: 'btn_chess_auth',
    label: '棋手认证',
    icon: BadgeCheck,
    badge: () => this.unseen,
    run: () => this.open(),
  };

  constructor(
    private readonly hall: Owner,
    private readonly kind: keyof typeof CERTIFIED_FIELDS,
  ) {}

  get isCertified(): boolean {
    return DUser[CERTIFIED_FIELDS[this.kind]];
  }

  /**
   * Drops what an earlier showing left, so an old dot does not appear before the first answer.
   */
  start(): void {
    this.state = undefined;
    this.unseen = false;
    this.hall.listen(stageBus, UI_EVENT.REFRESH_CHESS_AUTH, () => void this.refresh());
  }

  async refresh(): Promise<void> {
    const audit = await this.hall.own(DChessAuth.getChessAuth(this.kind));
    // A failed audit ends the refresh before the rank is asked for, and both marks stay as they
    // were.
    if (!audit.ok) return;
    if (audit.data) {
      this.state = audit.data;
      // A nonzero status with remind 0 lights the dot; with remind 1 it stays dark.
      this.unseen = Boolean(audit.data.status) && !audit.data.remind;
    }
    const granted = await this.hall.own(DChessAuthRank.getChessAuthRank(this.kind));
    // An answer without a rank removes the mark, while a failed request keeps it.
    if (granted.ok) DUser[CERTIFIED_FIELDS[this.kind]] = Boolean(granted.data?.rank);
  }

  private open(): void {
    // Not awaited, so the screen opens at once. The dot goes only when the server has accepted the
    // report.
    if (this.state?.status) void this.markSeen();
    showCertification(this.kind, this.state);
  }

  private async markSeen(): Promise<void> {
    if ((await this.hall.own(DChessAuth.reqChessAuth(this.kind))).ok) this.unseen = false;
  }
}
