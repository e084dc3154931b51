/*
 * Decides what a tap on the status button of a competition does. The tap passes through a chain of
 * checks in fixed order, and the first that applies ends it; otherwise the action named by the
 * state's row is looked up in a table and run. The actions sign the player up, open a form, ask
 * for authentication, take a payment or enter the game. They share the player status object, whose
 * refresh method is also handed to other screens as their callback.
 */
import { Build, DEnv, DVersion, IS_LOCAL_BUILD } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { claimSpin } from '#net/activities/lottery.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isRefusal, tellFailure } from '#net/http/failure.ts';
import { DHallPlayerInfo } from '#net/session/real-name.ts';
import { DLevelCheck } from '#play/model/checks.ts';
import { DMatchState, FeeType } from '#protocol/competitions.ts';
import { GameKind, isPlayableKind } from '#protocol/kinds.ts';
import { RankCheckCode } from '#protocol/replies/online-game.ts';
import { HallResLoad } from '#ui/hall-table.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { zoneOf } from '../api.ts';
import { openMoneyFee, payGold } from '../entry/fees.ts';
import { type StateAction, stateRow } from '../states.ts';
import { startCompetition, startEnterUnStartMatch } from './enter.ts';
import { type PlayerStatus, showWarning } from './status.ts';

/**
 * In these states a partner competition sends the player to the partner's page instead of to the
 * state's own action.
 */
const SIGNED_UP_AT_PARTNER = [DMatchState.SIGN, DMatchState.FORM_WAIT, DMatchState.INFO_WAIT];

function partnerPage(): string {
  if (IS_LOCAL_BUILD) return `${location.origin}/local/competitions/partner`;
  const { VITE_VEKU_SIGN_PAGE, VITE_VEKU_SIGN_PAGE_TEST } = import.meta.env;
  // Every build other than RELEASE uses the test page.
  return (DEnv.build === Build.RELEASE ? VITE_VEKU_SIGN_PAGE : VITE_VEKU_SIGN_PAGE_TEST) ?? '';
}

function signAtPartner(player: PlayerStatus): void {
  const url = `${partnerPage()}?cpuid=${DUser.uid}&zoneType=${zoneOf(player.rule.type)}`;
  if (DVersion.checkIsVeku()) {
    FNative.vekuMatchSign(url);
    // Repeats the status request until the state is START, where the refresh clears the timer. The
    // other branch opens the page without such polling.
    player.recheckUntilStart();
  } else {
    FNative.openWeb(url);
  }
}

/** Only go asks for one. A player without it is shown the list to choose from. */
async function hasRank({ screen, rule }: PlayerStatus): Promise<boolean> {
  // Other games pass without a request.
  if (rule.type !== GameKind.go) return true;
  const check = await screen.own(DLevelCheck.req(GameKind.go));
  if (check.ok) return true;
  if (check.code === RankCheckCode.unplaced) uicenter.show('GOModifyLevel', UILayer.sceneTop);
  else tellFailure(check);
  return false;
}

async function signUp(player: PlayerStatus): Promise<void> {
  const { competitionCode, showPay } = player.rule;
  const reply = await player.screen.own(player.reqSign(competitionCode));
  if (reply.ok) {
    // Not awaited, so neither the success message nor the payment waits for the spin.
    void claimSpin(competitionCode);
    uicenter.createWaitBox('报名成功');
    // Payment opens before the status is refreshed below, because this call does not wait for
    // anything.
    if (showPay === 1) gotoPay(player);
  }
  // A refusal too may come of an entry that is there already.
  if (reply.ok || isRefusal(reply)) await player.setBottomBtn();
}

function gotoPay({ rule }: PlayerStatus): void {
  // Any other fee type opens nothing.
  if (rule.feeType === FeeType.money) openMoneyFee(rule);
  if (rule.feeType === FeeType.gold) payGold(rule, 'detail');
}

function reqForm({ rule }: PlayerStatus, isInfoWait: boolean): void {
  uicenter.show('CompetitionApply', UILayer.sceneTop, { data: { rule, isInfoWait } });
}

/**
 * Taking `setBottomBtn` off the object is possible because it is an arrow function and keeps its
 * `this`. As a plain method it would lose the player when the form calls it back.
 */
async function reqAthleteAuth({ screen, rule, setBottomBtn: callBack }: PlayerStatus): Promise<void> {
  const reply = await screen.own(LHttpAPI.findAthleteAuth({ type: rule.type }));
  if (!reply.ok || !reply.data) return;
  const { data } = reply;
  const openForm = () => uicenter.show('AthleteAuth', UILayer.sceneTop, { data: { callBack } });
  // The form is offered only to a player with attestation 0 and no application. With attestation 0
  // and an application already made, the result screen opens instead.
  if (data.attestation === 0 && !data.sportsmanApply)
    uicenter.createSelectorBox('本赛事需要运动员认证，是否去认证？', undefined, openForm);
  else uicenter.show('AthleteAuthResult', UILayer.sceneTop, { data });
}

function reqAuthStatus({ setBottomBtn: callBack }: PlayerStatus): Promise<void> {
  return DHallPlayerInfo.reqHallPlayerInfo({ question: '本赛事需要认证，是否去认证？', callBack });
}

/**
 * The Record type makes the compiler demand a handler for each action, so a new StateAction needs
 * an entry here.
 */
const ACTIONS: Record<StateAction, (player: PlayerStatus) => unknown> = {
  // A failed rank check stops the chain, and hasRank has by then told the player why.
  sign: async (player) => (await hasRank(player)) && signUp(player),
  form: async (player) => (await hasRank(player)) && reqForm(player, false),
  info: (player) => reqForm(player, true),
  athlete: reqAthleteAuth,
  realName: reqAuthStatus,
  enter: ({ screen, rule }) => startCompetition(screen, rule),
  pay: gotoPay,
  arena: ({ screen, rule }) => startEnterUnStartMatch(screen, rule),
};

/** The tap on the status button. A warning, an unsigned undertaking and the partner platform come before the state's own action. */
export async function onSign(player: PlayerStatus): Promise<void> {
  const { matchStatus: status, mCnfInfo: cnf, rule } = player;
  // Also ignores the tap while no status has arrived.
  if (!player.isVeKuRequest || !status) return;
  // His clock runs.
  if (status.s === DMatchState.AGAINSTING) return startCompetition(player.screen, rule);
  // With this layout the warning replaces the action at each tap, not just the first.
  if (status.achievement && rule.showLayout === 1) return showWarning(status.achievement);
  const { action, undertaking } = stateRow(status.s);
  // An unsigned undertaking blocks the action even when it is not opened: if the state's row has
  // no `onTap`, the tap does nothing. Without an undertaking, or with any other `signed` value,
  // the tap goes on.
  if (cnf?.signed === 0) return undertaking?.onTap ? player.openUndertaking(cnf) : undefined;
  if (player.isPartnerMatch) {
    if (SIGNED_UP_AT_PARTNER.includes(status.s)) return signAtPartner(player);
    // Without a running time the player is sent to the hall of the game, or nowhere if the kind is
    // not playable. With a numeric `st`, say 120, the tap falls through to the state's own action.
    if (status.s !== DMatchState.START && typeof status.st !== 'number') {
      return isPlayableKind(rule.type) ? uicenter.enterHall(HallResLoad.getGameResType(rule.type)) : undefined;
    }
  }
  if (action) await ACTIONS[action](player);
}
