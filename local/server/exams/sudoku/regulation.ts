/*
 * Builds the exam rules as HTML text and the belt table as an SVG picture. Times, question count
 * and pass mark come from the constants that the exams use, so the wording follows when one of
 * them changes.
 */
import { MINUTE } from '../../calendar.ts';
import { brushStyle } from '../../pictures/lettering.ts';
import { svg } from '../../pictures/svg.ts';
import { beltName, danName, minutesAt, NEEDED_TO_PASS, QUESTIONS_IN_PAPER } from './papers.ts';
import { DOORS_OPEN_MS, REGISTRATION_CLOSES_MS, REGISTRATION_OPENS_MS } from './timetable.ts';

const TITLE = '数独段位一览';
/**
 * In the order of the belt characters in `beltName`, because the index gives both the belt and its
 * steps.
 */
const BELT_COLORS = ['#c2457a', '#a87a14', '#2563a8', '#b5301f', '#71549b'];

const SECTIONS = {
  报名: `开考前${REGISTRATION_OPENS_MS / MINUTE}分钟开放报名，开考前${REGISTRATION_CLOSES_MS / MINUTE}分钟截止。收费场次在报名时扣除一次考级次数，缺考不予退还。`,
  进场: `开考前${DOORS_OPEN_MS / MINUTE}分钟可以进场等候。迟到仍可入场，但结束时间不变。`,
  答题: `每场${QUESTIONS_IN_PAPER}题，可以来回切换。中途不能离开，断线后可从大厅回到考场；时间一到自动交卷。`,
  成绩: `答对${NEEDED_TO_PASS}题即为通过，当场获得段位和电子证书，并可申请纸质证书。`,
};

/**
 * Sections appear in the order in which `SECTIONS` declares them.
 */
export const REGULATION = Object.entries(SECTIONS)
  .map(([head, text]) => `<font size="6" color="#17585a">${head}</font><br/><font size="5">${text}</font>`)
  .join('<br/><br/>');

/** Both names of every belt, and its time limit. */
export function regulationSvg(): string {
  const rows = BELT_COLORS.map((color, belt) => {
    // Belt 1 covers steps 3 to 5 and is drawn at y 206. The last row ends at 498, inside the
    // height of 520; a sixth would not fit.
    const [first, last, y] = [3 * belt, 3 * belt + 2, 130 + 76 * belt];
    return `<rect x="20" y="${y}" width="590" height="64" rx="12" fill="${color}"/><g fill="#fff" font-size="24">
<text x="40" y="${y + 41}" font-weight="700">${beltName(first)}至三段</text>
<text x="222" y="${y + 41}">${danName(first)}至${danName(last).slice(2)}</text>
<text x="590" y="${y + 41}" text-anchor="end">${minutesAt(first)}分钟</text></g>`;
  });
  return svg(
    630,
    520,
    `${brushStyle(TITLE)}<rect width="630" height="520" rx="20" fill="#f6f0e3"/>
<text x="315" y="90" text-anchor="middle" font-size="60" font-family="brush,serif" fill="#17585a">${TITLE}</text>${rows.join('')}`,
  );
}
