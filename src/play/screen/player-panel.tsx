/*
 * Draws one player's panel: head, name, rank, status, clock, chat bubble, and the ring that marks
 * whose turn it is. The clock is read once per drawing, and its `left` decides whether the final
 * countdown runs. That one value, `countdown`, drives the urgent style, the ring, the large number
 * and the ticking sound, so they start and stop together.
 */
import { Bot, type LucideIcon } from 'lucide-preact';
import type { ComponentChildren, Ref } from 'preact';
import { useLayoutEffect } from 'preact/hooks';
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Avatar } from '#ui/kit/picture.tsx';
import { UIRichTextItem } from '#ui/rich/chat-text.tsx';
import type { ClockLine } from './clock-line.ts';
import css from './player-panel.module.css';

/**
 * Serves both as the threshold in seconds and as the length of the ring's path, so one second is
 * one unit of the ring.
 */
const COUNTDOWN_S = 10;
const HEAD_SIZE = 92;

/**
 * The values also index `game.seats` and form the panel's `data-name`s.
 */
export type Side = 'top' | 'bottom';

export interface PanelPlayer {
  name: string;
  /** Under the name, as it comes: see `inBrackets`. */
  rank: string;
  avatar?: string;
  frame?: string;
  isComputer?: boolean;
  /** A computer's, if not the usual one. */
  face?: LucideIcon;
  /** Offline, or not yet in the game. */
  status?: string;
  /** Read while the panel is drawn, so that a tick redraws the panel alone. */
  clock?: () => ClockLine | undefined;
}

/** So a game writes a rank or a competition's player number. Puzzles write theirs plain. */
export const inBrackets = (rank: string): string => rank && `[${rank}]`;

interface PlayerPanelProps {
  side: Side;
  player: PanelPlayer;
  isTurn: boolean;
  /** The colour that he plays. */
  tag?: ComponentChildren;
  bubble?: string;
  headRef?: Ref<HTMLDivElement>;
  /**
   * Without it the head is drawn but cannot be tapped.
   */
  onHeadTap?: () => unknown;
}

/**
 * The single dash is as long as the whole circle, and the offset pulls it back: with 3 seconds
 * left the offset is 10 - 3 = 7, so three tenths of the ring remain. An undefined countdown takes
 * the default of 10, hence offset 0 and a full ring, while 0 is kept and empties it.
 */
function TurnRing({ countdown = COUNTDOWN_S }: { countdown: number | undefined }) {
  return (
    <svg class={css.ring} viewBox="-50 -50 100 100" role="img" aria-label="行棋方" data-name="CircleLine">
      <circle
        r="46"
        pathLength={COUNTDOWN_S}
        stroke-dasharray={COUNTDOWN_S}
        stroke-dashoffset={COUNTDOWN_S - countdown}
      />
    </svg>
  );
}

/** One player beside the board. Only the bottom panel counts down its last seconds. */
export function PlayerPanel({ side, player, isTurn, tag, bubble, headRef, onHeadTap }: PlayerPanelProps) {
  const Face = player.face ?? Bot;
  const clock = player.clock?.();
  const left = side === 'bottom' && isTurn ? clock?.left : undefined;
  // Starts at exactly 10; 11 gives undefined. Because 0 is a valid countdown, the tests below
  // compare with undefined instead of relying on truthiness.
  const countdown = left !== undefined && left <= COUNTDOWN_S ? left : undefined;
  // Keyed on the number, so redrawing for a new bubble or status does not tick again within the
  // same second. Leaving the countdown plays nothing.
  useLayoutEffect(() => {
    if (countdown !== undefined) audio.playTip(Sounds.tip.clock_ticking_electric);
  }, [countdown]);

  return (
    <div
      class={cx(css.panel, isTurn && css.turn, countdown !== undefined && css.urgent)}
      data-name={`box_player_${side}`}
    >
      <div class={css.head} ref={headRef}>
        <Tap name={`view_${side}_header`} label={player.name} disabled={!onHeadTap} onTap={onHeadTap}>
          {player.isComputer ? (
            <Face class={css.computer} size={HEAD_SIZE} strokeWidth={1.6} aria-hidden />
          ) : (
            <Avatar src={player.avatar} nickName={player.name} frame={player.frame} size={HEAD_SIZE} />
          )}
        </Tap>
        {isTurn && <TurnRing countdown={countdown} />}
        {countdown !== undefined && (
          <span class={css.countdown} data-name="txtDown">
            {countdown}
          </span>
        )}
        {tag && <span class={css.tag}>{tag}</span>}
      </div>
      <div class={css.names}>
        <b data-name={`label_${side}_name`}>{player.name}</b>
        <span>
          {player.rank}
          {player.status && (
            <em data-name={side === 'top' ? 'label_status' : 'label_bottom_status'}>{player.status}</em>
          )}
        </span>
      </div>
      {clock && (
        <div class={css.clock} role="timer" data-name={`label_${side}_content`}>
          {clock.parts.map(([label, value]) => (
            <span key={label}>
              {label} <b>{value}</b>{' '}
            </span>
          ))}
        </div>
      )}
      {bubble && (
        <div class={css.bubble} data-name={side === 'top' ? 'view_chat_up' : 'view_chat_bottom'}>
          <UIRichTextItem text={bubble} oneLine />
        </div>
      )}
    </div>
  );
}
