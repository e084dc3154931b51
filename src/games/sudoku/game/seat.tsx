/*
 * Draws one player's place beside the board: his panel, a colour tag, his standing against a rival
 * and a passing tip. sitterAt turns the game's seats, or the user's own profile during the wait,
 * into one shape that the rest can draw. SeatRow then adds the tag and standing only where there
 * is a rival. Scores are looked up by colour and progress by player id, so both must come from the
 * same sitter.
 */
import type { Ref } from 'preact';
import { FString } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { absenceMark } from '#play/screen/panel-players.ts';
import { type PanelPlayer, PlayerPanel, type Side } from '#play/screen/player-panel.tsx';
import { ServerColor } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { Progress } from '#ui/kit/status.tsx';
import { SIDE_NAMES } from '../match/colors.ts';
import type { CSudoku } from '../match/controller.ts';
import css from './game.module.css';

/**
 * Rooms played for coins: here they show a purse in place of a rank, and the result screen titles
 * its score as coins.
 */
export const COIN_ROOMS = [RoomType.GOLD, RoomType.CREATE, RoomType.JOIN];

interface SeatProps {
  game: CSudoku;
  side: Side;
  bubbleOf(playerId: string): string | undefined;
  headRef: Ref<HTMLDivElement>;
  onHeadTap(playerId: string): void;
}

interface Sitter extends PanelPlayer {
  id: string;
  color: ServerColor;
}

/**
 * Gives undefined for an empty seat, which makes SeatRow draw nothing.
 */
function sitterAt(game: CSudoku, side: Side): Sitter | undefined {
  const { seats } = game;
  // During the wait the seats are not consulted: the user's own profile is returned whichever side
  // is asked for, with Black as a provisional colour.
  if (game.arena.isWaiting) {
    const { playerId: id, nickName: name, sudokuPositionRank: rank, avatar, headBox: frame } = DUser;
    return { id, name, rank, avatar, frame, color: ServerColor.Black };
  }
  // A watcher finds the one player of a speed match in the first seat.
  const seat = game.isSolo && !seats.bottom.player ? seats.top : seats[side];
  const { player, color = ServerColor.Black } = seat;
  if (!player) return undefined;
  // The balance is looked up by player id. An unknown one gives a blank purse, while a balance of
  // 0 is still written out.
  const coins = game.getPlayerById(player.id)?.goldCoin;
  const purse = coins === undefined ? '' : `${FString.moneyTransStr(coins)}金币`;
  return {
    id: player.id,
    name: player.nn,
    rank: COIN_ROOMS.includes(game.roomType) ? purse : player.getRank(game.gameKind),
    avatar: player.a,
    frame: player.ab,
    status: absenceMark(seat, seats),
    color,
  };
}

/**
 * A variant shows how much of the player's own sheet is done; other games show the score held
 * under his colour in the duel.
 */
function Standing({ game, side, sitter }: { game: CSudoku; side: Side; sitter: Sitter }) {
  return (
    <div class={css.standing} data-name={`box_${side}_progress`}>
      {game.isVariant ? '进度' : '得分'}
      {game.isVariant ? (
        <Progress name={`progress_${side}`} class={css.progress} value={game.sheet.progressOf(sitter.id)} />
      ) : (
        <b data-name={`${side}_score`}>{game.duel.scores[sitter.color]}</b>
      )}
    </div>
  );
}

/** A player, with his score or progress where he has a rival. */
export function SeatRow({ game, side, bubbleOf, headRef, onHeadTap }: SeatProps) {
  const sitter = sitterAt(game, side);
  if (!sitter) return null;
  // Alone or still waiting there is nobody to compare with, so tag and standing are left out; a
  // tip can still appear.
  const hasRival = !game.isSolo && !game.arena.isWaiting;
  const tip = game.duel.tips[side];
  // Only the first character of the side's name is visible, so the full name goes into the label
  // for screen readers.
  const tag = (
    <span class={css.colorTag} role="img" aria-label={SIDE_NAMES[sitter.color]}>
      {SIDE_NAMES[sitter.color].charAt(0)}
    </span>
  );
  return (
    <div
      class={css.seat}
      data-name={`box_${side}_user`}
      data-color={sitter.color === ServerColor.Black ? 'blue' : 'red'}
    >
      <PlayerPanel
        side={side}
        player={sitter}
        isTurn={false}
        tag={hasRival && tag}
        bubble={bubbleOf(sitter.id)}
        headRef={headRef}
        onHeadTap={() => onHeadTap(sitter.id)}
      />
      {hasRival && <Standing game={game} side={side} sitter={sitter} />}
      {tip && (
        <p class={css.tip} role="status" data-name={`${side}_tip`}>
          {tip}
        </p>
      )}
    </div>
  );
}
