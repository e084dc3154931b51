// Films the introduction to the graded exams anew: npx tsx scripts/exams/record-introduction.ts
// It needs Chromium, a Chinese font, and an `ffmpeg` with libvpx on the PATH.
import { join } from 'node:path';
import { brushStyle } from '#server/pictures/lettering.ts';
import { recordFilms } from '../film.ts';

const STEPS = [
  ['报名', '填写考生信息，购买或兑换考核次数'],
  ['答题', '逐题作答，提交后不能修改'],
  ['实战', '与电脑对弈，断线后可以继续'],
  ['领证', '通过即得电子证书，还可申请邮寄'],
];

const frames = STEPS.map(([title = '', text], index) => {
  const dots = STEPS.map(
    (_, at) => `<circle cx="${260 + 40 * at}" cy="300" r="8" opacity="${at === index ? 1 : 0.3}"/>`,
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="360" font-family="sans-serif" text-anchor="middle" fill="#17585a">
${brushStyle(title)}<rect width="640" height="360" fill="#fff"/><text x="320" y="60" font-size="22">枰澜等级考核</text>
<text x="320" y="176" font-size="96" font-family="brush,serif" fill="#b5301f">${title}</text>
<text x="320" y="244" font-size="28" fill="#22302f">${text}</text>${dots.join('')}</svg>`;
});

const file = join(import.meta.dirname, '../../local/server/exams/introduction.webm');
await recordFilms([{ file, shots: frames.map((svg) => ({ svg, seconds: 3 })) }]);
