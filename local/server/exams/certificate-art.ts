/*
 * Draws the exam certificates and the rank badges as SVG text. `certificateSvg` lays out the fixed
 * sheet, and `holderText` puts one holder's details on top of it. Both take the place of the level
 * from the same `LOOKS` entry, so the blank template and the finished sheet line up.
 */
import type { ExamGame } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { brushStyle } from '../pictures/lettering.ts';
import { qrCode } from '../pictures/qr-code.ts';
import { escapeXml } from '../pictures/svg.ts';

const TITLE = '等级证书';
/**
 * Half of the sheet's width of 686.
 */
const CENTRE = 343;

/** `levelAt` is where the app writes the level, right of the centre line; `room` is half the gap left for it. */
const LOOKS: Record<ExamGame, { name: string; color: string; levelAt: number; room: number; unit: string }> = {
  [GameKind.gobang]: { name: '五子棋', color: '#a87a24', levelAt: 124, room: 32, unit: '级' },
  [GameKind.checkers]: { name: '国际跳棋', color: '#86562c', levelAt: 137, room: 32, unit: '级' },
  [GameKind.sudoku]: { name: '数独', color: '#1d6478', levelAt: 124, room: 86, unit: '' },
};

/**
 * The texts are printed as given, so `date` must come already formatted. `url` is not printed but
 * goes into the QR code.
 */
export interface Holder {
  level: string;
  playerName: string;
  certificateId: string;
  idCard: string;
  date: string;
  url: string;
}

function holderText({ level, playerName, certificateId, idCard, date, url }: Holder, levelAt: number): string {
  // The lines stand at y 723, 771 and 819, beside the captions in `certificateSvg`. The two lists
  // must keep the same order.
  const details = [certificateId, idCard, date].map(
    (text, line) => `<text x="196" y="${723 + 48 * line}" font-size="24">${escapeXml(text)}</text>`,
  );
  return `<g text-anchor="middle" font-weight="700"><text x="${CENTRE}" y="377" font-size="46">${escapeXml(playerName)}</text>
<text x="${CENTRE + levelAt}" y="484" font-size="38" fill="#b5301f">${escapeXml(level)}</text></g>${details.join('')}${qrCode(url, 472, 688, 148)}`;
}

/** Without a holder it is the blank template. */
export function certificateSvg(game: ExamGame, holder?: Holder): string {
  const { name, color, levelAt, room, unit } = LOOKS[game];
  // Twelve waves of width 48 run from x 55 to 631, which leaves 11 on either side within the inner
  // frame.
  const waves = Array.from(
    { length: 12 },
    (_, index) => `M${55 + 48 * index} 916a24 24 0 0 1 48 0m-36 0a12 12 0 0 1 24 0`,
  );
  const captions = ['证书编号', '身份证号', '发证日期'].map(
    (text, line) => `<text x="80" y="${723 + 48 * line}">${text}</text>`,
  );
  // `brushStyle` gets the characters of the two texts set in the brush font; keep them in step.
  // For gobang the level is centred at 343 + 124 = 467, so the words before it end at 435 and the
  // unit starts at 499.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="686" height="960" viewBox="0 0 686 960" font-family="sans-serif" fill="#22302f">
${brushStyle(`${TITLE}枰澜`)}<rect width="686" height="960" fill="#fffdf8"/>
<g fill="none" stroke="#d9b36a" stroke-width="2"><rect x="22" y="22" width="642" height="916" stroke="${color}" stroke-width="12"/>
<rect x="44" y="44" width="598" height="872"/><path d="M170 400h346M80 660h526${waves.join('')}"/></g>
<g text-anchor="middle"><text x="${CENTRE}" y="136" font-size="30" letter-spacing="8" fill="${color}">枰澜${name}考级</text>
<text x="${CENTRE}" y="260" font-size="104" font-family="brush,serif" fill="#b5301f">${TITLE}</text>
<text x="${CENTRE}" y="548" font-size="30">特发此证，以资证明。</text>
<g transform="translate(552 596) rotate(-8)"><rect x="-50" y="-34" width="100" height="68" rx="8" fill="none" stroke="#b5301f" stroke-width="4"/>
<text y="14" font-size="40" font-family="brush,serif" fill="#b5301f">枰澜</text></g></g>
<g font-size="30"><text x="${CENTRE + levelAt - room}" y="482" text-anchor="end">经考核，达到${name}</text>
<text x="${CENTRE + levelAt + room}" y="482">${unit}</text></g>
<g font-size="24" fill="#636e6c">${captions.join('')}</g>${holder ? holderText(holder, levelAt) : ''}</svg>`;
}

/**
 * It has a `viewBox` but no width or height, so the page that shows it decides the size.
 */
export function badgeSvg(rank: number): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" font-family="serif">
<path d="M36 70 24 116l20-9 13 11 3-40 3 40 13-11 20 9-12-46z" fill="#b5301f"/><circle cx="60" cy="50" r="44" fill="#d9b36a"/>
<circle cx="60" cy="50" r="36" fill="#17585a" stroke="#f0d89f" stroke-width="2"/>
<text x="60" y="60" text-anchor="middle" font-size="28" font-weight="700" fill="#f0d89f">${rank}级</text></svg>`;
}
