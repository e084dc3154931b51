/*
 * Shows how a finished game ended and offers the ways on from it. `UIGameResult` turns its data
 * into texts and buttons and hands them to `ResultCard`, which only lays them out. A change of
 * rank, if there is one to show, comes first and takes the whole dialog until it is tapped.
 * Subclasses supply the adapter and the music and may override the title, score, message and
 * buttons.
 */
import { ArrowRight, ChevronsDown, ChevronsUp } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { CVeKu } from '#net/session/partner.ts';
import { RoomType } from '#protocol/kinds.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { type BgmType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { NO_COMPETITION } from '../kind-manager.ts';
import { GameResult } from '../model/result.ts';
import { DRoom, enterRoom } from '../model/room.ts';
import { type GameAdapter, isPartnerDriven } from '../online/adapter.ts';
import type { CGameOnline, RankInfo } from '../online/controller.ts';
import type { ResultData } from '../online/dialogs.ts';
import { CGameMgr } from '../router.ts';
import { roundText } from '../screen/game-text.ts';
import css from './result.module.css';

/**
 * Win and draw share one skeleton, loss and unknown the other; the animation names tell them
 * apart. Each `GameResult` used here needs an entry, as `ResultAnimation` spreads it without a
 * check.
 */
const ANIMATIONS = {
  [GameResult.WIN]: { of: SkeAnimPath.go_WinOrPeace, animations: ['weiqisl1', 'weiqisl2'] },
  [GameResult.DRAW]: { of: SkeAnimPath.go_WinOrPeace, animations: ['weiqihe1', 'weiqihe2'] },
  [GameResult.LOSS]: { of: SkeAnimPath.go_Lose, animations: ['weiqisb1', 'weiqisb2'] },
  [GameResult.UNKNOWN]: { of: SkeAnimPath.go_Lose, animations: ['weiqiwx1', 'weiqiwx2'] },
};

/**
 * There is no entry for `UNKNOWN`, so that result has to be ruled out before the lookup.
 */
const PARTNER_POINTS = { [GameResult.WIN]: 1, [GameResult.DRAW]: 0, [GameResult.LOSS]: -1 };

export interface ResultButton {
  name: string;
  text: string;
  /** The one that leads to the next game. */
  main?: boolean;
  onTap: () => unknown;
}

/**
 * The `key` makes a changed result mount a new `Animation` instead of passing new props to the old
 * one.
 */
export function ResultAnimation({ result }: { result: GameResult }) {
  return <Animation key={result} {...ANIMATIONS[result]} loop />;
}

function RankChange({ rank, onTap }: { rank: RankInfo; onTap: () => void }) {
  // Only 1 counts as a rise; any other value is shown as a fall.
  const isUp = rank.up === 1;
  const Arrow = isUp ? ChevronsUp : ChevronsDown;
  return (
    <Tap name="box_rank" class={css.rank} onTap={onTap}>
      <span class={css.badge} data-up={isUp} data-name="img_rank">
        <Arrow size={88} aria-hidden />
        {isUp ? '升级' : '降级'}
      </span>
      <span class={css.ranks}>
        <span data-name="label_beforeRank">{rank.old}</span>
        <ArrowRight size={44} aria-hidden />
        <b data-name="label_afterRank">{rank.r}</b>
      </span>
      点击继续
    </Tap>
  );
}

/**
 * 5 gives "+5", 0 gives "0" and -3 gives "-3". `ResultCard` recognises a loss by the leading
 * minus, so keep that sign in front.
 */
export function signed(change: number): string {
  return change > 0 ? `+${change}` : String(change);
}

interface ResultCardProps {
  picture: ComponentChildren;
  title?: string;
  message: ComponentChildren;
  scoreTitle?: string;
  score: string | undefined;
  buttons: readonly ResultButton[];
  /** Over a game screen: the picture stands above the board and the card below it. */
  aroundBoard?: boolean;
}

/**
 * Title, message and score are left out when empty. The score is a text, so "0" still counts as
 * present and is shown, which the number 0 would not be.
 */
export function ResultCard({
  picture,
  title,
  message,
  scoreTitle = '积分:',
  score,
  buttons,
  aroundBoard,
}: ResultCardProps) {
  return (
    <Scrim class={aroundBoard ? css.aroundBoard : css.scrim}>
      <div class={css.plaque} data-name="box_result">
        {picture}
      </div>
      <div class={css.card} role="dialog" aria-label="对局结果" data-name="box_over">
        {title && <p data-name="label_tittle">{title}</p>}
        {message && (
          <p class={css.message} data-name="label_result">
            {message}
          </p>
        )}
        {score && (
          <p class={css.score} data-name="box_gold">
            {scoreTitle}
            <b data-name="clip_gold_num" data-loss={score.startsWith('-')}>
              {score}
            </b>
          </p>
        )}
        {buttons.length > 0 && (
          <div class={css.buttons} data-name="box_middle">
            {buttons.map(({ name, text, main, onTap }) => (
              <Button
                key={name}
                name={name}
                class={main ? css.main : undefined}
                variant={main ? 'primary' : 'secondary'}
                onTap={onTap}
              >
                {text}
              </Button>
            ))}
          </div>
        )}
      </div>
    </Scrim>
  );
}

/** The result of a game that the user has played, and the ways on from it. */
export abstract class UIGameResult<Data extends ResultData = ResultData> extends Screen<Data> {
  protected abstract readonly adapter: GameAdapter;
  protected abstract readonly showsRankChange: boolean;
  /** Shown before the result. */
  @observable private rankInfo: RankInfo | undefined = undefined;

  /** A dialog over this one may have brought another game's music. */
  abstract override bgmType(): BgmType;

  /**
   * The rank change is copied into the screen's own state, so that a tap can clear it without
   * touching the game.
   */
  override onLoadCompleted({ game, result }: Data): void {
    this.rankInfo = this.showsRankChange ? game?.rankInfo : undefined;
    // Besides guarding the lookup in `PARTNER_POINTS`, this means that a game without a known
    // result is not reported.
    if (game && this.isPartnerMatch && result !== GameResult.UNKNOWN) {
      CVeKu.reportVeKuData(PARTNER_POINTS[result], game.gameId);
    }
    // Sent on every load, even when there is no game or nothing was reported.
    stageBus.event(UI_EVENT.REFRESH_HALL_ACTIVITY_POT);
  }

  /**
   * The dialog closes before `backCallBack` runs. The back button of the card comes through here
   * too, so it obeys the same check.
   */
  override onBackPress(): void {
    if (isPartnerDriven(this.adapter)) return;
    this.close();
    this.data.backCallBack();
  }

  /** Whether the card names the game, and its number in a two-game match. */
  protected showsTitle(): boolean {
    return false;
  }

  /** If the figure is not one of points. */
  protected scoreTitle?(): string | undefined;

  /**
   * The test is against `undefined`, so a change of 0 is still shown, as "0". Club games show no
   * score even if `sc` is set.
   */
  protected scoreText(): string | undefined {
    const { sc, game } = this.data;
    if (sc === undefined || game?.roomType === RoomType.CLUB_VS) return undefined;
    return signed(sc);
  }

  /**
   * `||` lets an empty `rr` fall back to `showDesc` as well, not just a missing one.
   */
  protected message(): ComponentChildren {
    return this.data.dgameEnd?.rr || this.data.showDesc;
  }

  /**
   * The order of the array is the order on the card. A FAST or RANK game gets again, change rival,
   * review and back; a club game only again and back. With no game to search from, changing the
   * rival is not offered.
   */
  protected buttons(): ResultButton[] {
    const { game, fightAgainCallBack } = this.data;
    const back = { name: 'btn_back', text: '返回', onTap: () => this.onBackPress() };
    const again = { name: 'btn_fight_again', text: '再来一局', main: true, onTap: fightAgainCallBack };
    const review = { name: 'btn_review', text: '复盘', onTap: () => this.onReviewClick() };
    const roomType = game?.roomType;
    if (roomType === RoomType.CLUB_VS) return [again, back];
    if (game && roomType === RoomType.MATCH) return [...this.competitionButtons(game), review, back];
    if (!game || (roomType !== RoomType.FAST && roomType !== RoomType.RANK)) return [again, review, back];
    const changeRival = () => this.searchAgain(game, () => CGameMgr.startFast(game.gameKind));
    return [again, { name: 'btn_change_rival', text: '换个对手', onTap: changeRival }, review, back];
  }

  /**
   * The search comes last: started earlier, any screen it opened in the old game's group would be
   * cleared along with that group.
   */
  protected searchAgain(game: CGameOnline, search: () => Promise<void>): Promise<void> {
    enterRoom(game.roomType);
    uicenter.clearGroup(game.adapter.screens.group);
    return search();
  }

  /** The partner platform takes over after its match. */
  private get isPartnerMatch(): boolean {
    // Narrower than the check in `onBackPress`, which looks at the adapter alone. Where this
    // holds, the card has no buttons at all.
    return this.data.game?.roomType === RoomType.FAST && isPartnerDriven(this.adapter);
  }

  private competitionButtons(game: CGameOnline): ResultButton[] {
    const { gameId = '', gameKind } = game;
    // `??` keeps a `ctp` of 0; only a missing one becomes `NO_COMPETITION`.
    const competitionType = this.data.dgameEnd?.ctp ?? NO_COMPETITION;
    const appeal = {
      name: 'btn_appeal',
      text: '申诉',
      onTap: () => uicenter.show('UIAppealBox', UILayer.dialog, { data: { gameId } }),
    };
    const next = {
      name: 'btn_nextMatch',
      text: '下一局',
      main: true,
      onTap: () => this.searchAgain(game, () => CGameMgr.startMatch(false, gameKind, competitionType)),
    };
    // The next game is offered only if `showLayout` is exactly 0. Without any `matchInfo` the
    // comparison fails and the appeal stands alone.
    return DRoom.matchInfo?.showLayout === 0 ? [next, appeal] : [appeal];
  }

  private onReviewClick(): void {
    this.close();
    this.data.reviewCallBack();
  }

  render() {
    if (this.rankInfo) {
      return (
        <Scrim class={css.scrim}>
          <RankChange rank={this.rankInfo} onTap={() => (this.rankInfo = undefined)} />
        </Scrim>
      );
    }
    // If `roundText` gives nothing, `filter` drops it and the title is `tt` alone, without a
    // dangling dot.
    const record = this.showsTitle() ? this.data.game?.gameInfo : undefined;
    return (
      <ResultCard
        aroundBoard
        picture={<ResultAnimation result={this.data.result} />}
        title={record && [record.tt, roundText(record)].filter(Boolean).join(' · ')}
        message={this.message()}
        scoreTitle={this.scoreTitle?.()}
        score={this.scoreText()}
        buttons={this.isPartnerMatch ? [] : this.buttons()}
      />
    );
  }
}
