/*
 * Shows the rules of a level exam: an optional picture above the regulation text. The regulation
 * arrives as an editor's markup, which regulationMarkup parses twice, once into runs of text and
 * once into elements, and puts together again as markup for HtmlText.
 */
import type { LevelRules } from '#protocol/replies/sudoku-exams.ts';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { getFontSizeFromHtmlSize, htmlStrParser } from '#ui/rich/convert.ts';
import { HtmlText } from '#ui/rich/html-text.tsx';
import { decodeEntities, escapeMarkup } from '#ui/rich/markup.ts';
import { HtmlTextParser } from '#ui/rich/runs.ts';
import { Screen } from '#ui/screen.ts';
import { PictureColumn } from '#ui/widgets/long-content.tsx';
import css from '../exams.module.css';

const SIZE = 18;
const COLOR = '#634F41';
const FULL_WIDTH = '100%';

/**
 * Decoding comes first so that text which already holds entities is not escaped twice.
 */
const quoted = (text: string) => escapeMarkup(decodeEntities(text));

function styled(text: string, size = SIZE, color = COLOR): string {
  return `<span style="font-size:${size}px" color="${quoted(color)}">${quoted(text)}</span>`;
}

/** Rewrites an editor's markup run by run. Bold runs and pictures take their layout from its top elements, in turn. */
export function regulationMarkup(regulation: string): string {
  const runs = HtmlTextParser.parser(regulation).htmlStyle;
  // Text that yields no runs is shown whole, in the default size and colour.
  if (runs.length === 0) return styled(regulation);
  const elements = htmlStrParser(regulation).children;
  // Each call uses up one element, so it must be called exactly once for each bold run with text
  // and each picture. An extra or missing call would shift the layout of all that follow. When the
  // elements run out, the defaults apply.
  const nextLayout = () => elements.shift()?.style ?? {};
  const pieces = runs.map(({ text, style = {} }) => {
    if (text === '\n') return '<br/>';
    if (text && style.tag === 'b') {
      const align = nextLayout()['text-align'];
      const bold = `<b>${styled(text)}</b>`;
      return align ? `<div align="${quoted(align)}">${bold}</div>` : bold;
    }
    if (style.tag === 'img' || style.tag === 'image') {
      const { width = FULL_WIDTH, height = 'auto' } = nextLayout();
      return `<br/><img src="${quoted(style.src ?? '')}" width="${quoted(width)}" height="${quoted(height)}"/>`;
    }
    // A missing or unknown size gives 0 and falls back to 18.
    return text && styled(text, getFontSizeFromHtmlSize(style.size ?? 0) || SIZE, style.color);
  });
  return pieces.join('');
}

export class UISudoExamLevelRule extends Screen<LevelRules> {
  render() {
    const { pic, regulation } = this.data;
    return (
      <Page title="考级规则" backName="btn_close">
        <Card>
          <PictureColumn name="img_rule" pictures={pic ? [pic] : []} />
          {regulation && <HtmlText name="label_rule" class={css.rules} html={regulationMarkup(regulation)} />}
        </Card>
      </Page>
    );
  }
}
