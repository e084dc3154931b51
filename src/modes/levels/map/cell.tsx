/*
 * Draws one level on the map: its plate, its decoration and the heads of players who stand there.
 * The state is worked out first from the level's number, the last level that exists and the
 * player's current level, and the rest follows from it. A tap on a passed or current level hands
 * the choice to the map through onOpen; a level beyond the last one answers with a notice.
 */
import { Lock } from 'lucide-preact';
import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { DUser } from '#core/user.ts';
import { wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameLevelPointInfo, DEndgamePlayerInfo } from '#protocol/replies/levels.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { uicenter } from '#ui/uicenter.ts';
import css from './map.module.css';
import type { ChosenLevel, LevelCell } from './model.ts';

const MAX_HEADS = 3;

type CellState = 'beyond' | 'passed' | 'current' | 'locked';
/**
 * DUser fits this shape as well, so the player can be put in the same list as the others.
 */
type Head = Pick<DEndgamePlayerInfo, 'avatar' | 'nickName'>;

interface CellProps {
  cell: LevelCell;
  passNum: number;
  code: string;
  allNum: number;
  pointInfo: DEndgameLevelPointInfo | undefined;
  nowNum: number;
  playerList: readonly Head[];
  onOpen: (chosen: ChosenLevel) => unknown;
}

/**
 * With allNum 40 and nowNum 12, level 11 is passed, 12 current, 13 locked and 41 beyond.
 */
function stateOf({ passNum, allNum, nowNum }: CellProps): CellState {
  // This has to come first: a nowNum of 0 would otherwise make levels that do not exist yet look
  // passed.
  if (passNum > allNum) return 'beyond';
  // Zero stands for no current level, with all the existing ones passed.
  if (nowNum === 0 || nowNum > passNum) return 'passed';
  return nowNum === passNum ? 'current' : 'locked';
}

function headsOf({ cell, playerList }: CellProps, state: CellState): readonly Head[] {
  if (cell.heads === 'none' || state === 'beyond') return [];
  // The player goes first, so the cut to three never drops them.
  const players = state === 'current' ? [DUser, ...playerList] : playerList;
  // The player counts towards the limit: with upToThree, a current level shows two others beside
  // the player, but with three others it shows no heads at all. Other settings show the first
  // three.
  return cell.heads === 'upToThree' && players.length > MAX_HEADS ? [] : players.slice(0, MAX_HEADS);
}

function Flag() {
  return (
    <span class={css.flag}>
      <svg viewBox="0 0 84 96" aria-hidden="true">
        <path d="M8 8q20-8 36 0t36 0L66 30l14 22q-20 8-36 0T8 52z" fill="var(--banner)" />
        <path d="M8 4v92" stroke="var(--wood-line)" stroke-width="6" stroke-linecap="round" />
      </svg>
    </span>
  );
}

/** It rests while it is out of sight, as under a level that is being played. */
function Glow() {
  const box = useRef<HTMLSpanElement>(null);
  const [isSeen, setSeen] = useState(false);
  useLayoutEffect(() => {
    // Several changes may arrive in one call, and the last entry is the latest.
    const observer = new IntersectionObserver((entries) => setSeen(entries.at(-1)?.isIntersecting ?? false));
    if (box.current) observer.observe(box.current);
    return () => observer.disconnect();
  }, []);
  // The span stays in place without the animation, as the observer needs it to notice the return
  // into sight.
  return (
    <span ref={box} class={css.glow} data-name="box_glow">
      {isSeen && <Animation of={SkeAnimPath.sudoku_Guang} loop />}
    </span>
  );
}

export function LevelItem(props: CellProps) {
  const { cell, passNum, code, allNum, pointInfo, onOpen } = props;
  const state = stateOf(props);
  const isCurrent = state === 'current';

  // A locked level is left out on purpose, in step with the disabled plate.
  function onClick(): void {
    if (state === 'beyond') uicenter.createWaitBox('敬请期待');
    else if (state !== 'locked')
      onOpen({ code, level: wholeLevel(pointInfo?.smallPointCode ?? passNum), allNum, isCurrent, pointInfo });
  }

  return (
    <div class={css.cell} data-name={`item_level${passNum}`} data-state={state} data-look={cell.look}>
      {isCurrent && cell.glow && <Glow />}
      {cell.look === 'flag' && <Flag />}
      <Tap name={`btn_level${passNum}`} class={css.plate} disabled={state === 'locked'} onTap={onClick}>
        {state === 'beyond' && !cell.namesComing ? <Lock size={36} aria-label="尚未开放" /> : cell.caption(passNum)}
      </Tap>
      <span class={css.heads}>
        {headsOf(props, state).map(({ avatar, nickName }, index) => (
          <span key={index} data-name="view_header">
            <Avatar src={avatar} nickName={nickName} size={60} />
            <small>{nickName}</small>
          </span>
        ))}
      </span>
    </div>
  );
}
