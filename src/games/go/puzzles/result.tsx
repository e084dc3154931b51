import type { ComponentChildren } from 'preact';
import { ResultAnimation, ResultCard } from '#play/dialogs/result.tsx';
import { GameResult } from '#play/model/result.ts';
import { Text } from '#ui/kit/layout.tsx';
import css from './puzzles.module.css';

interface PuzzleResultProps {
  isWin: boolean;
  /** By the label's name. An empty one is left out. */
  lines: Readonly<Record<string, string | false>>;
  /** To the next level, or after a loss to the same one. Without it there is only the way back. */
  onNext: (() => unknown) | undefined;
  onBack: () => unknown;
  children?: ComponentChildren;
}

export function PuzzleResult({ isWin, lines, onNext, onBack, children }: PuzzleResultProps) {
  const back = { name: 'btn_back', text: '返回', onTap: onBack };
  const next = onNext && { name: 'btn_next', text: isWin ? '下一关' : '再试一次', main: true, onTap: onNext };
  const shown = Object.entries(lines).filter(([, text]) => text);
  const message = (shown.length > 0 || children) && (
    <span class={css.figures}>
      {shown.map(([name, text]) => (
        <Text key={name} name={name} size="l" clip>
          {text}
        </Text>
      ))}
      {children}
    </span>
  );
  return (
    <ResultCard
      picture={<ResultAnimation result={isWin ? GameResult.WIN : GameResult.LOSS} />}
      message={message}
      score={undefined}
      buttons={next ? [next, back] : [back]}
    />
  );
}
