/*
 * Draws one lesson of a course as a row, in two forms that share lookOf() for the icon and its
 * colour. The lesson comes in as a prop and taps go out through callbacks, so the rows keep no
 * state: the caller marks the current lesson by setting isPlay on it.
 */
import { AudioLines, CircleCheck, CirclePlay } from 'lucide-preact';
import type { CourseLesson } from '#protocol/replies/courses.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { ScrollingLine } from '#ui/widgets/long-content.tsx';
import css from './player.module.css';

export interface Lesson extends CourseLesson {
  /** The one on screen. */
  isPlay?: boolean;
}

interface RowProps {
  lesson: Lesson;
  onChoose(): void;
}

/**
 * Being on screen wins over having been watched: a lesson with isPlay and watchStatus 1 gets the
 * gold sound bars, not the tick. Only exactly 1 counts as watched; 0 or a missing status gives the
 * white play sign.
 */
function lookOf({ isPlay, watchStatus }: Lesson, watchedColor: string) {
  if (isPlay) return { Icon: AudioLines, color: '#FFD732' };
  return watchStatus === 1 ? { Icon: CircleCheck, color: watchedColor } : { Icon: CirclePlay, color: '#FFFFFF' };
}

/** Without `onPlay` it has no play button. */
export function UIVideoListItem({ lesson, onChoose, onPlay }: RowProps & { onPlay?: () => unknown }) {
  const { name, isPlay } = lesson;
  const { Icon, color } = lookOf(lesson, '#D1E6F4');
  return (
    <li class={css.row} data-name="UIVideoListItem">
      <Tap name="btn_lesson" class={css.lesson} style={{ color }} selected={Boolean(isPlay)} onTap={onChoose}>
        <Icon size={32} aria-hidden />
        {isPlay ? <ScrollingLine text={name} /> : <Text clip>{name}</Text>}
      </Tap>
      {onPlay && (
        <Button name="btn_row_play" variant={isPlay ? 'gold' : 'light'} small onTap={onPlay}>
          {isPlay ? '播放中' : '播放'}
        </Button>
      )}
    </li>
  );
}

/** A plainer row, which only the gallery shows. */
export function VideoItem({ lesson, onChoose }: RowProps) {
  const { Icon, color } = lookOf(lesson, '#C6CBD5');
  return (
    <Tap name="VideoItem" class={css.lesson} style={{ color }} onTap={onChoose}>
      <Icon size={32} aria-hidden />
      <Text name="label_video_name" clip>
        {lesson.name}
      </Text>
    </Tap>
  );
}
