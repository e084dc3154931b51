/*
 * Holds the texts and drawings of the lobby's banners, the sudoku hall's adverts and the pop-up
 * advert, and turns them into SVG pictures and small HTML pages. The topic tables are the single
 * source: a topic's key names its files in FILES, and banners and sudokuAds build their addresses
 * from the same keys. Topics tied to a competition lead to a code instead of a page, and the
 * caller supplies the function that finds that code.
 */
import type { Recommendation } from '#protocol/replies/lobby.ts';
import { COMPETITION_AD, type GameAd } from '#protocol/replies/sudoku-hall.ts';
import { brushStyle } from '../pictures/lettering.ts';
import { svg } from '../pictures/svg.ts';
import { COIN, heap, POUCH } from '../shop/pictures.ts';

/**
 * The addresses handed out below start with this, while the keys of FILES are bare file names.
 * Whatever serves the files has to join the two.
 */
export const LOBBY_FILES = '/local/lobby';

/**
 * The drawings in this file keep their coordinates within a square of 120 units, which banner
 * relies on when it places them.
 */
const TROPHY =
  '<path d="M36 16h48v30a24 24 0 0 1-48 0zM36 26H18v8q0 18 20 20M84 26h18v8q0 18-20 20M54 70q0 18-14 22v12h40V92q-14-4-14-22M28 104h64" fill="none" stroke="#86562c" stroke-width="7" stroke-linejoin="round" stroke-linecap="round"/>';
const STONES =
  '<path d="M10 34h100M10 60h100M10 86h100M34 10v100M60 10v100M86 10v100" stroke="#86562c" stroke-width="2"/><circle cx="34" cy="60" r="13" fill="#22302f"/><circle cx="60" cy="34" r="13" fill="#22302f"/><circle cx="60" cy="60" r="13" fill="#fffdf8"/><circle cx="86" cy="86" r="13" fill="#fffdf8"/>';

const NINE_CELLS =
  '<path d="M12 12h96v96H12zM12 44h96M12 76h96M44 12v96M76 12v96" fill="#fffdf8" stroke="#86562c" stroke-width="3"/><g font-size="24" font-weight="700" text-anchor="middle" fill="#1d6478"><text x="28" y="37">4</text><text x="92" y="37">2</text><text x="60" y="69" fill="#b5301f">5</text><text x="28" y="101">8</text><text x="92" y="101">6</text></g>';

/**
 * A topic with a competition needs no text. If both were given, the competition would win in
 * banners and sudokuAds.
 */
interface Topic {
  title: string;
  line: string;
  drawing: string;
  /** It leads to a page of these paragraphs, or to the present edition of the competition with this key. */
  text?: readonly string[];
  competition?: string;
}

/**
 * Keys double as file names: "start" yields start.svg and start.html. Their order here is the
 * order of the banners.
 */
const TOPICS = {
  open: {
    title: '冬季象棋公开赛',
    line: '以棋会友 · 报名一分钟后开赛',
    drawing: TROPHY,
    competition: 'cchess-open',
  },
  start: {
    title: '新手入门',
    line: '三步开始你的第一局',
    drawing: STONES,
    text: [
      '第一步：在大厅里选一种喜欢的棋。',
      '第二步：先和电脑下一盘熟悉操作，或者直接开始快速对局，我们会为你找到对手。',
      '第三步：终局后复盘，看看哪一手还能下得更好。中途离开也不要紧，回到大厅即可继续。',
    ],
  },
  gifts: {
    title: '天天有礼',
    line: '每日签到，金币钻石领不停',
    drawing: POUCH,
    text: [
      '每日签到：七天一轮，第七天有大礼。',
      '七日礼：登录、对弈都有奖励，第一天就能任选一款棋盘。',
      '糖果节：完成每日任务收集糖果，到商店兑换心仪的礼物。',
    ],
  },
};

/**
 * Keys must differ from those in TOPICS. FILES merges both tables, so a shared key would lose the
 * lobby's topic and give this one the gold ground.
 */
const SUDOKU_TOPICS = {
  duel: {
    title: '抢填对战',
    line: '同一道题，看谁填得又快又准',
    drawing: NINE_CELLS,
    text: ['红蓝双方同填一盘。填对一格得十分，填错则送给对方十分。', '拿不准的格子先记笔记，笔记只有你自己看得见。'],
  },
  desks: {
    title: '入座争胜',
    line: '金币场四个场次，全天开放',
    drawing: TROPHY,
    text: ['选一张桌子坐下，双方都准备好即可开局。', '也可以邀请房间里的玩家，或者点开正在对局的桌子观战。'],
  },
  arena: { title: '数独竞技场', line: '三档难度，同题竞速', drawing: TROPHY, competition: 'sudoku-arena' },
};

const GOLD = ['#f7e2b0', '#d9b36a'];
/** In a hall, gold is the quick match's. */
const MIST = ['#f4faf8', '#b9d9db'];

/**
 * The gradient's id is the same in each picture, so two cards placed inline in one document would
 * clash; as separate files they don't.
 */
const card = (width: number, height: number, content: string, [from, to] = GOLD) =>
  svg(
    width,
    height,
    `<linearGradient id="g" x2="1" y2=".6"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
<rect width="${width}" height="${height}" fill="url(#g)"/>${content}`,
  );

/**
 * The drawing's 120 units become 144 at this scale, filling 480 to 624 across and 18 to 162 down,
 * inside the card of 686 by 184. The title has no wrapping, so a long one would run into the
 * drawing.
 */
function banner({ title, line, drawing }: Topic, ground: string[]): string {
  return card(
    686,
    184,
    `${brushStyle(title)}<g fill="#6d1d10"><text x="36" y="88" font-size="56" font-family="brush,serif">${title}</text>
<text x="38" y="138" font-size="26">${line}</text></g><g transform="translate(480 18) scale(1.2)">${drawing}</g>`,
    ground,
  );
}

/**
 * Shows a heap of coins whatever the topic, so the topic's own drawing is not used. The button is
 * only painted; the tap is handled by whoever shows the picture.
 */
function advert({ title, line }: Topic): string {
  return card(
    580,
    760,
    `${brushStyle(title)}<circle cx="290" cy="420" r="150" fill="#fff6dd" opacity=".7"/>
<g transform="translate(140 275) scale(2.5)">${heap(COIN, 5)}</g><rect x="140" y="614" width="300" height="88" rx="44" fill="#b5301f"/>
<g text-anchor="middle" fill="#6d1d10"><text x="290" y="160" font-size="108" font-family="brush,serif">${title}</text>
<text x="290" y="226" font-size="30">${line}</text><text x="290" y="670" font-size="32" font-weight="700" fill="#fff">了解详情</text></g>`,
  );
}

/** A small page for a seeded link. Its texts are ours, never a player's. */
export function webPage(title: string, paragraphs: readonly string[]): string {
  // Title and paragraphs go in as raw HTML, so a "<" or "&" in them would be read as markup. The
  // empty data: icon keeps the browser from asking for a favicon.
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,"><link rel="stylesheet" href="/legal/legal.css"><title>${title}</title><h1>${title}</h1>
${paragraphs.map((text) => `<p>${text}</p>`).join('')}</html>`;
}

/** By file name; each is drawn when it is asked for. */
export const FILES = new Map<string, () => string>([
  ['advert.svg', () => advert(TOPICS.gifts)],
  ...Object.entries<Topic>({ ...TOPICS, ...SUDOKU_TOPICS }).flatMap(([name, topic]): [string, () => string][] => [
    [`${name}.svg`, () => banner(topic, name in TOPICS ? GOLD : MIST)],
    [`${name}.html`, () => webPage(topic.title, topic.text ?? [topic.line])],
  ]),
]);

type CodeOf = (key: string) => string;

export function banners(codeOf: CodeOf): Recommendation[] {
  return Object.entries<Topic>(TOPICS).map(([name, { title, competition }]) => {
    const picture = `${LOBBY_FILES}/${name}.svg`;
    // Type 1 carries its picture in imgUrl and a competition code; type 0 has it in cover, beside
    // a link to the topic's page.
    if (competition) return { type: 1, title, imgUrl: picture, code: codeOf(competition) };
    return { type: 0, title, cover: picture, link: `${LOBBY_FILES}/${name}.html` };
  });
}

/**
 * Unlike a banner, an advert has one field for both targets: code holds the competition's code or
 * the page's address, and type tells which.
 */
export function sudokuAds(codeOf: CodeOf): GameAd[] {
  return Object.entries<Topic>(SUDOKU_TOPICS).map(([name, { competition }]) => ({
    type: competition ? COMPETITION_AD : 0,
    url: `${LOBBY_FILES}/${name}.svg`,
    code: competition ? codeOf(competition) : `${LOBBY_FILES}/${name}.html`,
  }));
}

/**
 * Draws on the gifts topic, as advert.svg in FILES does. Both have to name the same topic, or the
 * picture and the page behind it would disagree.
 */
export const ADVERT = {
  title: TOPICS.gifts.title,
  cover: `${LOBBY_FILES}/advert.svg`,
  link: `${LOBBY_FILES}/gifts.html`,
};
