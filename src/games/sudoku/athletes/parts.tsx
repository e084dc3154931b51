/*
 * Holds the pieces that the application form and the athlete pages share: the title, the rank
 * choice, the certificate slot and the card of facts. A rank is passed about as its index in
 * ATHLETE_GRADES, with NO_LEVEL for none, and these parts turn it into a label. They keep no
 * state; the screens own the chosen rank and the photo and pass them in.
 */
import { ATHLETE_GRADES, type Athlete } from '#protocol/athletes.ts';
import { DropDown } from '#ui/kit/choice.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { InfoRow } from '#ui/widgets/order.tsx';
import type { UIAddPhotoItem } from '#ui/widgets/photos.ts';
import { CertificatePhoto } from '../exams/upload-form.tsx';
import css from './athletes.module.css';

export const TITLE = '成为运动员';
/** No rank is chosen. */
export const NO_LEVEL = -1;

interface LevelChoiceProps {
  /**
   * The first index of ATHLETE_GRADES on offer: the first application passes 0, a change of rank
   * 1.
   */
  lowest: number;
  value: number;
  onChange(level: number): unknown;
}

/**
 * The prompt is an ordinary option with the value NO_LEVEL, so a player can go back to no rank,
 * and callers must check for it before sending.
 */
export function LevelChoice({ lowest, ...choice }: LevelChoiceProps) {
  // The values are given out before the slice, so each one stays the index in ATHLETE_GRADES. With
  // lowest 1 the values are 1, 2 and so on; slicing first would number them from 0 and send the
  // wrong rank.
  const levels = ATHLETE_GRADES.map((label, value) => ({ value, label })).slice(lowest);
  const options = [{ value: NO_LEVEL, label: '请选择当前段位  Rank' }, ...levels];
  return <DropDown name="box_rank" label="段位" options={options} {...choice} />;
}

/** The slot for the rank's certificate, beside an example of one. */
export function RankPhoto({ of: photo }: { of: UIAddPhotoItem }) {
  // The example is drawn in place, and its colours come from the theme's CSS variables.
  return (
    <CertificatePhoto of={photo}>
      <div class={css.example} data-name="img_example">
        <svg width="250" height="164" viewBox="0 0 250 164" text-anchor="middle" role="img" aria-label="证书示例">
          <rect
            x="3"
            y="3"
            width="244"
            height="158"
            rx="8"
            fill="var(--card)"
            stroke="var(--sudoku)"
            stroke-width="6"
          />
          <rect x="14" y="14" width="222" height="136" fill="none" stroke="var(--gold)" stroke-width="2" />
          <text x="125" y="58" font-size="32" font-family="var(--font-brush)" fill="var(--cinnabar)">
            段位证书
          </text>
          <text x="125" y="94" font-size="20" fill="var(--ink)">
            林青山　黄一段
          </text>
          <path d="M36 116h110M36 132h76" stroke="var(--line)" stroke-width="6" stroke-linecap="round" />
          <circle cx="198" cy="124" r="18" fill="none" stroke="var(--cinnabar)" stroke-width="3" />
        </svg>
        <Text size="s" tone="soft">
          示例
        </Text>
      </div>
    </CertificatePhoto>
  );
}

/** Has a row for each fact that it is given. */
export function AthleteCard({ name, level, number }: Athlete) {
  // The optional rows are tested against undefined and not for truth, because rank 0 is a real
  // rank and must keep its row.
  return (
    <Card name="box_athlete">
      <InfoRow name="label_name" label="姓名">
        {name}
      </InfoRow>
      {level !== undefined && (
        <InfoRow name="label_level" label="段位">
          {ATHLETE_GRADES[level]}
        </InfoRow>
      )}
      {number !== undefined && (
        <InfoRow name="label_number" label="运动员编号">
          {number}
        </InfoRow>
      )}
    </Card>
  );
}
