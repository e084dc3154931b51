/*
 * Chooses what stands in the header of a board game and passes it to `GameHeader`. A waiting room
 * gets a fixed title and a back arrow; otherwise the title, viewer count and share button depend
 * on whether there is an online game and on its room type.
 */
import type { ReadonlySignal } from '@preact/signals';
import { ChevronLeft, Info, Share2 } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { GameState } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { IconButton } from '#ui/kit/button.tsx';
import type { LocalGame } from '../local/game.ts';
import type { CGameOnline } from '../online/controller.ts';
import type { GameFace } from './face.ts';
import { GameHeader } from './layout.tsx';
import { shareGame } from './share.ts';

/**
 * For these the count is passed as undefined, which hides the eye; a count of 0 would still be
 * drawn.
 */
const ROOMS_WITHOUT_COUNT = [RoomType.CREATE, RoomType.JOIN, RoomType.SERVER_AI];

interface HeaderProps extends Pick<GameFace<CGameOnline>, 'shareTitle'> {
  /** None against the computer. */
  game: CGameOnline | undefined;
  local: LocalGame;
  step: ReadonlySignal<number>;
  notes: readonly string[];
  onRules: () => unknown;
  /** Only a friend's room that still waits has the arrow. */
  onBack: () => unknown;
}

export function BoardGameHeader({ game, local, shareTitle, step, notes, onRules, onBack }: HeaderProps) {
  if (game?.gameStatus === GameState.Waiting) {
    const back = <IconButton name="btn_back" icon={ChevronLeft} label="返回" onTap={onBack} />;
    return <GameHeader title="好友对局" leading={back} />;
  }
  // Undefined without a game and false for a match, and JSX draws nothing for either. The test of
  // `game` also narrows its type for `shareGame`.
  const canShare = game && game.roomType !== RoomType.MATCH && !DVersion.checkIsVeku();
  return (
    <GameHeader
      title={game ? (game.gameInfo?.tt ?? '') : `人机对弈 ${local.levelName}`}
      step={step}
      notes={notes}
      viewCount={game && !ROOMS_WITHOUT_COUNT.includes(game.roomType) ? game.viewCount : undefined}
      leading={<IconButton name="btn_rule" icon={Info} label="对局规则" onTap={onRules} />}
      trailing={
        canShare && <IconButton name="btn_share" icon={Share2} label="分享" onTap={() => shareGame(game, shareTitle)} />
      }
    />
  );
}
