/*
 * The dialog in which the player who comes first to a club table picks its time rule. Confirming
 * sends the rule over the socket and changes nothing else; what follows is driven by two listeners
 * set up on opening. When the player's own rule is accepted he asks for the seat he wanted, and
 * the dialog closes. Seat messages either open the table or close the dialog if the place is no
 * longer his to set up.
 */
import type { ComponentChildren } from 'preact';
import { MIN_SEC } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { openClubTable } from '#halls/frame/clubs.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameOp } from '#protocol/operations.ts';
import { CLUB_TIMES } from '#protocol/replies/clubs.ts';
import { DropDown, RadioGroup } from '#ui/kit/choice.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { ClubScreen, FormDialog } from './club-screen.tsx';
import css from './clubs.module.css';
import { hearClub, isOwn } from './messages.ts';
import { askSeat, type SeatWish } from './seating.ts';

/**
 * The three choices are held in seconds, under the same keys as the offers in CLUB_TIMES.
 */
type Times = Record<keyof typeof CLUB_TIMES, number>;

const FIRST_CHOICES: Times = {
  gameTime: CLUB_TIMES.gameTime[0],
  stepTime: CLUB_TIMES.stepTime[0],
  awardTime: CLUB_TIMES.awardTime[0],
};

/**
 * The values are those of addsSeconds: true adds seconds with each move, false gives a fixed
 * total.
 */
const MODES = [
  { value: true, label: '加秒', name: 'btn_add_seconds' },
  { value: false, label: '包干', name: 'btn_all' },
];

/** The first player at a free table sets its time rule, and then asks for his seat. */
export class UIClubGameBefore extends ClubScreen<SeatWish> {
  @observable private times = FIRST_CHOICES;
  @observable private addsSeconds = true;

  override onLoadCompleted(wish: SeatWish): void {
    this.times = FIRST_CHOICES;
    this.addsSeconds = true;
    // No failure handler is given, so hearClub shows a refusal's text and the dialog stays open.
    hearClub(this, GameOp.CLUB_CREATE_RULE, (_, message) => {
      // Another player's rule also closes the dialog, but only the player's own goes on to ask for
      // a seat.
      if (isOwn(message)) askSeat(wish);
      this.close();
    });
    hearClub(this, GameOp.CLUB_SEAT, (body, message) => {
      // A message without a body or table gives undefined here and so counts as another table.
      const isHere = body?.roomTableVO?.tableId === wish.info.tableId;
      if (isOwn(message) && isHere) openClubTable(wish.type, wish.info);
      else if (isOwn(message) || isHere) this.close();
    });
  }

  private setMode(addsSeconds: boolean): void {
    this.addsSeconds = addsSeconds;
    // Each change of mode puts the added seconds back to the first offer, while the game and step
    // times are kept.
    this.times = { ...this.times, awardTime: FIRST_CHOICES.awardTime };
  }

  private onAgreeClick(): void {
    const { info, type } = this.data;
    const { gameTime, stepTime, awardTime } = this.times;
    // Without added seconds both values go out as 0, whatever awardTime still holds.
    const [award, showType] = this.addsSeconds ? [awardTime, 1] : [0, 0];
    CSocket.reqClubCreateRule(
      info.roomId,
      info.tableId,
      gameTime,
      stepTime,
      award,
      showType,
      type,
      String(info.roomId),
    );
  }

  private timeRow(key: keyof Times, title: string, tip: string): ComponentChildren {
    // Added seconds are labelled as they are; the other two times are divided by MIN_SEC and
    // labelled as minutes.
    const labelOf = (seconds: number) => (key === 'awardTime' ? `${seconds}秒` : `${seconds / MIN_SEC}分钟`);
    return (
      <Row title={title} detail={tip}>
        <DropDown<number>
          name={`select_${key}`}
          class={css.choice}
          label={tip}
          options={CLUB_TIMES[key].map((value) => ({ value, label: labelOf(value) }))}
          value={this.times[key]}
          onChange={(seconds) => (this.times = { ...this.times, [key]: seconds })}
        />
      </Row>
    );
  }

  render() {
    return (
      <FormDialog
        title="对局设置"
        class={css.ruleSetup}
        onCancel={() => this.close()}
        onConfirm={() => this.onAgreeClick()}
      >
        <div>
          {this.timeRow('gameTime', '局时：', '棋局总时间')}
          {this.timeRow('stepTime', '步时：', '局时内每步时间')}
          <Row title="加/读秒设置：">
            <RadioGroup
              class={css.choice}
              label="计时方式"
              options={MODES}
              value={this.addsSeconds}
              onChange={(mode) => this.setMode(mode)}
            />
          </Row>
          {this.addsSeconds && this.timeRow('awardTime', '加秒', '每步局时增加时间')}
        </div>
      </FormDialog>
    );
  }
}
