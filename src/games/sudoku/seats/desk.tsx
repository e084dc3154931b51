/*
 * Draws one desk of the sudoku seat hall, and lends its badge, seat head and buttons to the
 * waiting table. A tap on either seat, or on the mark of a running game, ends in the one onSeat
 * callback, so the caller decides whether it means sitting down, moving or watching. The buttons
 * bypass the caller and go to ownDesk, which acts on the desk that CTableMgr holds. Nothing here
 * keeps state: the picture follows from the props and from who the user is.
 */
import { Armchair, Check, Eye } from 'lucide-preact';
import { GameKind } from '#protocol/kinds.ts';
import { type Desk, PLAYING, type SeatedPlayer } from '#protocol/tables.ts';
import { SUDOKU_LEVEL } from '#rules/sudoku/model.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { isUser, ownDesk } from './own-desk.ts';
import css from './seats.module.css';

/**
 * Three levels share a grade: 0 to 2 give 0, 3 to 5 give 1, and level 7 gives floor(7 / 3) = 2.
 */
const RANKS_A_COLOR = 3;

export function RankBadge({ level = 0 }: { level?: number }) {
  return (
    <span class={css.rank} data-name="img_rank" data-grade={Math.floor(level / RANKS_A_COLOR)}>
      {SUDOKU_LEVEL[level]}
    </span>
  );
}

/**
 * Without a player it draws an armchair at half the given size, so 88 gives an icon of 44. The
 * caller decides on the mark, because the hall leaves it off the user's own seat and the waiting
 * table does not.
 */
export function SeatHead({ player, size, marked }: { player?: SeatedPlayer; size: number; marked: boolean }) {
  return (
    <span class={css.head} style={{ width: `${size}px`, height: `${size}px` }} data-empty={!player}>
      {player ? (
        <Avatar src={player.avatar} nickName={player.nickName} frame={player.avatarBox} size={size} />
      ) : (
        <Armchair size={size / 2} strokeWidth={1.5} aria-hidden />
      )}
      {marked && <Check class={css.ready} size={36} strokeWidth={3} data-name="img_ready" aria-label="已准备" />}
    </span>
  );
}

interface SeatButtonsProps {
  ready: boolean;
  /** A player who is ready may have to take that back first. */
  canLeave: boolean;
  small?: boolean;
}

/**
 * The handlers can be passed without binding because ownDesk's methods call each other by its
 * name, not through this.
 */
export function SeatButtons({ ready, canLeave, small }: SeatButtonsProps) {
  return (
    <div class={css.buttons}>
      {canLeave && (
        <Button name="btn_leave" variant="secondary" small={small} onTap={ownDesk.leave}>
          离开
        </Button>
      )}
      {ready ? (
        <Button name="btn_cancel_ready" variant="teal" small={small} onTap={() => ownDesk.setReady(0)}>
          取消准备
        </Button>
      ) : (
        <Button name="btn_ready" small={small} onTap={ownDesk.onReadyClick}>
          准备
        </Button>
      )}
    </div>
  );
}

export function UISudokuSeatItem({ desk, onSeat }: { desk: Desk; onSeat: () => void }) {
  const { deskId, state, playerDTOList: players = [] } = desk;
  const inPlay = state === PLAYING;
  // Stays undefined when the user does not sit here, and then the desk shows no buttons.
  const own = players.find(isUser);

  const seat = (index: number) => {
    // The list may be shorter than two, and an index past its end draws an empty seat.
    const player = players[index];
    // Only the other player's readiness is marked, since the user's own shows in the buttons
    // below. Comparing with own by identity works because both come from the same array.
    return (
      <Tap name={`box_seat${index}`} class={css.seat} onTap={onSeat}>
        <SeatHead player={player} size={88} marked={!inPlay && player !== own && player?.status === 1} />
        <Text size="s" tone={player ? undefined : 'soft'} clip>
          {player?.nickName ?? '空位'}
        </Text>
        {player && <RankBadge level={player.level} />}
      </Tap>
    );
  };

  // canLeave is plainly true here, so a player who is ready may leave from the hall without
  // cancelling first.
  return (
    <section class={css.desk} data-name={`desk_${deskId}`} data-own={Boolean(own)}>
      <h2>{`${deskId}号桌`}</h2>
      <div class={css.seats}>
        {seat(0)}
        {inPlay ? <span class={css.versus}>战</span> : <Emblem kind={GameKind.sudoku} size={64} class={css.logo} />}
        {seat(1)}
      </div>
      {own && !inPlay && <SeatButtons ready={Boolean(own.status)} canLeave small />}
      {inPlay && (
        <Tap name="img_playing" class={css.playing} onTap={onSeat}>
          <Eye size={28} aria-hidden />
          对局中
        </Tap>
      )}
    </section>
  );
}
