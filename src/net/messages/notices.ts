import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { asText, numberOf } from '#core/util/objects.ts';
import { Owner } from '#engine/owner.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type DGameResp, type JsonObject, parseJsonObject } from '#protocol/envelope.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { type HallNotice, type MaintenanceNotice, MaintenanceStatus } from '#protocol/replies/notices.ts';
import { isUnread, type NoticeData, NoticeType } from '#ui/dialogs/notice-data.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import { hear } from '../socket/hear.ts';
import { CSocket } from '../socket/socket.ts';
import { CSystemMessageMgr } from './system-tips.ts';

function unlessEmpty<T extends object>(record: T | null | undefined): T | undefined {
  return record && Object.keys(record).length > 0 ? record : undefined;
}

function showNotice(data: NoticeData): void {
  uicenter.show('Notice', UILayer.max, { data, tween: false });
}

/** Follows server maintenance, and shows each version of the lobby announcement once. */
export class C_NoticMgr extends Owner {
  stopSeverNoticeData: MaintenanceNotice | undefined;
  hallNoticeData: HallNotice | undefined;
  private pushes = 0;

  init(): void {
    hear(this, GameOp.STOP_SERVER_NOTICE, this.onStopServerPush);
  }

  getIsComingStopServer(): boolean {
    return (this.stopSeverNoticeData?.status ?? MaintenanceStatus.none) >= MaintenanceStatus.coming;
  }

  /** Coming maintenance takes the place of a game's own notice. */
  checkStopServer(): void {
    if (this.getIsComingStopServer()) CSocket.event(FConst.gameEvent.get(GameOp.GAME_NOTICE), { show: false });
  }

  /** True, after telling the player why, when no game may start. */
  async checkPreTip(): Promise<boolean> {
    if (!this.getIsComingStopServer()) return false;
    CSystemMessageMgr.showStopServerPreTip(this.stopSeverNoticeData?.preTip);
    return true;
  }

  /** The same, by its other name in the fixed interface. */
  getPreTip(): Promise<boolean> {
    return this.checkPreTip();
  }

  /** Calls `onClear` unless the server is stopped. `stopNow` is for an app that is already running. */
  async getAnnouncement(onClear?: () => void, stopNow = false): Promise<void> {
    const pushesBefore = this.pushes;
    const reply = await LHttpAPI.getAnnouncement();
    if (!reply.ok) {
      if (!reply.abandoned) onClear?.();
      return;
    }
    // A push that overtook the reply is the newer word.
    const data = this.pushes === pushesBefore ? unlessEmpty(reply.data) : this.stopSeverNoticeData;
    const isNews = !this.getIsComingStopServer() && data?.status === MaintenanceStatus.coming;
    this.stopSeverNoticeData = data;
    // Its push went down with the line.
    if (isNews) stageBus.event(UI_EVENT.STOP_SERVER_PUSH, data.preTip ?? '');
    this.checkStopServer();
    if (data?.status !== MaintenanceStatus.stopped) onClear?.();
    else if (stopNow) CSocket.stopForMaintenance();
    else showNotice({ type: NoticeType.StopSeverNotice, data });
  }

  /** One step of the lobby's chain of pop-ups. When the notice is shown, closing it moves the chain on. */
  async getHallAnnouncement(): Promise<void> {
    const reply = await LHttpAPI.getHallAnnouncement();
    if (!reply.ok) return;
    const data = unlessEmpty(reply.data);
    if (data) this.hallNoticeData = data;
    if (data && isUnread(data)) showNotice({ type: NoticeType.HallNotice, data });
    else stageBus.event(UI_EVENT.HALL_WINDOW, EHallWindow.NOTICE);
  }

  /** A system message carries the notice's text under `title` and its heading under `content`. */
  showHallNotice(text: string): void {
    const message = unlessEmpty(parseJsonObject(text));
    if (!message) {
      Logger.warn(this, 'dropped an unreadable notice');
      return;
    }
    const data = { ...message, title: asText(message.content), content: asText(message.title) };
    showNotice({ type: NoticeType.HallNotice, data });
  }

  private onStopServerPush(push: JsonObject | undefined, { code }: DGameResp): void {
    const body = unlessEmpty(push);
    if (!body || code !== GameRespCode.SUCCESS) return;
    this.pushes++;
    const preTip = asText(body.preTip);
    this.stopSeverNoticeData = {
      status: numberOf(body.status),
      preTip,
      title: asText(body.title),
      appTip: asText(body.appTip),
    };
    stageBus.event(UI_EVENT.STOP_SERVER_PUSH, preTip);
    this.checkStopServer();
  }
}

export const CNoticMgr = new C_NoticMgr();
