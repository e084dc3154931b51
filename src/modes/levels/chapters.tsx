import { ChevronRight, Lock, Users } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { GAMES } from '#core/games.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { levelOfCode } from '#protocol/level-code.ts';
import { type DEndgameType, PointStatus } from '#protocol/replies/levels.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import css from './levels.module.css';
import { LifeBar } from './life.tsx';
import { Numeral } from './numeral.tsx';

const MARKS = {
  [PointStatus.open]: { tone: 'cinnabar', text: '可挑战' },
  [PointStatus.cleared]: { tone: 'gold', text: '已通关' },
  [PointStatus.locked]: { tone: 'muted', text: '未解锁' },
  [PointStatus.coming]: { tone: 'muted', text: '筹备中' },
} as const;

/** A tile leaves out the figures that it is not given. */
type ChapterFigures = Pick<DEndgameType, 'pointStatus'> & Partial<DEndgameType>;

/** How a game's chapters are shown. */
export interface ChapterLook {
  readonly kind: PlayableKind;
  readonly title: string;
  /** By position: a chapter's record has no name. */
  readonly names: readonly string[];
  /** A fixed number of tiles, with the look of those that have no chapter; or none, for a tile for each chapter. */
  readonly slots: { readonly count: number; readonly vacant: ChapterFigures } | undefined;
  readonly showsProgress: boolean | 'whenOpen';
  /** A tile's name without its index, where it is not `btn_pass`. */
  readonly tileName?: string;
  /** A chapter that is still to come is marked like a locked one. */
  readonly closedAlike: boolean;
  /** The number of players who have cleared a chapter stands in a sentence, not alone. */
  readonly countsInWords: boolean;
}

const isOpen = ({ pointStatus }: ChapterFigures) => pointStatus <= PointStatus.cleared;

/** The peak grows with the chapter. */
function Peak({ index }: { index: number }) {
  const top = Math.max(18, 74 - 11 * index);
  return (
    <svg class={css.peak} viewBox="0 0 240 140" aria-hidden="true">
      <circle cx="196" cy="38" r="17" fill="var(--gold)" />
      <path d={`M0 140Q40 130 74 ${top + 34}q12-16 24 0Q130 130 170 140z`} opacity="0.55" />
      <path d={`M60 140Q116 124 142 ${top}q10-22 20 0Q188 116 240 124v16z`} />
    </svg>
  );
}

interface ClearedCountProps {
  name: string;
  count: number;
  inWords: boolean;
}

export function ClearedCount({ name, count, inWords }: ClearedCountProps) {
  if (inWords) return <Text name={name} size="s" clip>{`${count}人已闯关`}</Text>;
  return (
    <Line gap={8}>
      <Users size={28} aria-label="已闯关人数" />
      <Text name={name} size="s" clip>
        {count}
      </Text>
    </Line>
  );
}

interface TileProps {
  look: ChapterLook;
  index: number;
  chapter: ChapterFigures;
  onTap: () => unknown;
}

function ChapterTile({ look, index, chapter, onTap }: TileProps) {
  const { stopCount, totalCount, currentPoint, pointStatus } = chapter;
  const status = look.closedAlike && !isOpen(chapter) ? PointStatus.locked : pointStatus;
  const mark = MARKS[status] ?? MARKS[PointStatus.coming];
  const showsProgress = look.showsProgress === 'whenOpen' ? isOpen(chapter) : look.showsProgress;
  const Way = isOpen(chapter) ? ChevronRight : Lock;
  const style = { '--tint': isOpen(chapter) ? `var(--${GAMES[look.kind].key})` : 'var(--muted)' };
  return (
    <Tap
      name={`${look.tileName ?? 'btn_pass'}${index}`}
      class={css.chapter}
      style={style}
      disabled={!isOpen(chapter)}
      onTap={onTap}
    >
      <Peak index={index} />
      <Numeral index={index} size={116} />
      <span class={css.chapterText}>
        <span>
          <b>{look.names[index] ?? `第${index + 1}章`}</b>
          <Tag name={`img_type_pass${index}`} tone={mark.tone}>
            {mark.text}
          </Tag>
        </span>
        <span>
          {stopCount !== undefined && (
            <ClearedCount name={`label_pass${index}`} count={stopCount} inWords={look.countsInWords} />
          )}
          {showsProgress && totalCount !== undefined && (
            <Text name={`label_plan_pass${index}`} size="s" clip>
              {`进度:${Math.min(levelOfCode(currentPoint), totalCount)}/${totalCount}`}
            </Text>
          )}
        </span>
      </span>
      <Way size={36} aria-hidden />
    </Tap>
  );
}

interface ChapterPageProps {
  look: ChapterLook;
  chapters: readonly DEndgameType[];
  /** Only for a chapter that is open. */
  onEnter: (chapter: DEndgameType) => unknown;
  /** Stands in for an empty list. */
  status?: ComponentChildren;
  footer?: ComponentChildren;
}

export function ChapterPage({ look, chapters, onEnter, status, footer }: ChapterPageProps) {
  const { kind, title, slots } = look;
  const tiles = slots ? Array.from({ length: slots.count }, (_, index) => chapters[index] ?? slots.vacant) : chapters;
  return (
    <Page tone="teal" title={title} header={GAMES[kind].hpField && <LifeBar kind={kind} />} footer={footer}>
      {tiles.length === 0 && (status ?? <Empty>暂无关卡</Empty>)}
      {tiles.map((figures, index) => {
        const chapter = chapters[index];
        const onTap = () => chapter && onEnter(chapter);
        return <ChapterTile key={index} look={look} index={index} chapter={figures} onTap={onTap} />;
      })}
    </Page>
  );
}
