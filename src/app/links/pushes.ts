/*
 * Turns the text of a push into a call that offers to take the player to a competition. Before the
 * login the text is kept in one slot, and `checkUnhandedMessage` hands it on once second-stage.ts
 * sees the lobby shown. `competitionCall` is shared with round-calls.ts, which passes a stricter
 * `isOn` and puts its own `stands` in place of the one here.
 */
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { asRecord, parseShellRecord } from '#core/native/shell-json.ts';
import { asText } from '#core/util/objects.ts';
import { frinedsInteration } from '#halls/rooms/invitation.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing, tellFailure } from '#net/http/failure.ts';
import type { HttpFailure } from '#net/http/result.ts';
import { LoginMgr } from '#net/session/login.ts';
import { type Call, calls } from '#play/calls/calls.ts';
import { DMatchRule } from '#play/model/rules.ts';
import { DMatchState } from '#protocol/competitions.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const COMPETITION_STARTING = 22;

/** Leads to a competition which begins. `isOn` tells by his state there whether he is still expected. */
export const competitionCall = (code: string, isOn: (status: ReplyOf<'reqMatchStatus'>) => boolean): Call => ({
  kind: 'a round',
  id: code,
  stands: async () => true,
  ask: (answers) =>
    uicenter.showSystemTip({ tip: '你有一个赛事即将开始，是否立即前往？', okTxt: '是', cancelTxt: '否', ...answers }),
  // Has three outcomes: a function that opens the page, `false` when the matter is settled, and
  // `undefined` when the call may be made again, as after a failed preload. Nothing on screen
  // changes until the returned function is run.
  async look() {
    const status = await LHttpAPI.reqMatchStatus(code);
    if (!status.ok) return staysAt(status);
    if (!isOn(status.data)) {
      uicenter.createWaitBox('本轮比赛已结束');
      return false;
    }
    const rule = await DMatchRule.req(code);
    if (!rule.ok) return staysAt(rule);
    if (!(await uicenter.preload(EHallBtnType.COMPETITION))) return undefined;
    return () => {
      // A finished game's screen would take the next game, beneath the competition's page.
      frinedsInteration.clearView();
      uicenter.show('CompetitionDetail', UILayer.sceneTop, { data: rule.data });
    };
  },
});

/** Only without an answer he is asked again. */
function staysAt(failure: HttpFailure): false | undefined {
  tellFailure(failure);
  return isMissing(failure) ? undefined : false;
}

/** Push notifications. The latest one that came before the login waits for the lobby. */
class PushMessages {
  /**
   * Holds a single text, so of two pushes before the login the second replaces the first.
   */
  private msg = '';

  onReceiveMessage(text: string): void {
    if (LoginMgr.isLogin) this.handlerMessage(text);
    else this.msg = text;
  }

  checkUnhandedMessage(): void {
    if (this.msg) this.handlerMessage(this.msg);
  }

  private handlerMessage(text: string): void {
    // Emptied before parsing, so an unreadable push is not taken up again each time the lobby is
    // shown.
    this.msg = '';
    const push = parseShellRecord(text);
    // On iOS the fields lie one level down, in `aps`; elsewhere they are at the top of the record.
    const payload = FNative.isIos ? asRecord(push?.aps) : push;
    if (!payload) Logger.warn(this, 'dropped an unreadable push');
    // Parsing lets a `t` of 22 pass as a number or as text. A missing payload ends here too.
    if (Number.parseInt(asText(payload?.t), 10) !== COMPETITION_STARTING) return;
    // A reply without a status counts as still on; only a state of ENDED turns him away.
    calls.put(competitionCall(asText(payload?.i), (status) => status?.s !== DMatchState.ENDED));
  }
}

export const FPushMessage = new PushMessages();
