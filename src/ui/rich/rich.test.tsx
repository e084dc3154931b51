// @vitest-environment happy-dom
import { render, type VNode } from 'preact';
import { describe, expect, it, vi } from 'vitest';
import { chatPieces, chatStringTransHtml, chatStringTransSingleHtml, htmlStringTransChat } from './chat.ts';
import { htmlStrParser, parseHtml } from './convert.ts';
import { HtmlText, MarkupLabel } from './html-text.tsx';
import { HtmlTextParser } from './runs.ts';

/**
 * Must match what emojiTransHtml writes for emoji 1 to the character, single quotes and `</img>`
 * included.
 */
const ONE = "<img src='common/emoji/emoji1.png'></img>";

/**
 * Preact's first render is synchronous, so the detached page can be queried at once.
 */
function draw(scene: VNode): HTMLElement {
  const page = document.createElement('div');
  render(scene, page);
  return page;
}

describe('markup from outside', () => {
  // Each piece tries another way in: script content, a script address, plain and entity-coded, a
  // foreign host without a scheme, event attributes, a frame, style values, and `brx`, which only
  // begins like `br`. The plain `/a.png` is the one address that must get through.
  const HOSTILE = `<script>alert(1)</script><img src="javascript:alert(1)"><img src="//evil.example/a.png">
    <img src="/a.png" onerror="alert(1)"><a href="java&#115;cript:alert(1)">链接</a><iframe src="https://evil.example"></iframe>
    <span style="position:fixed;background:url(https://evil.example);color:red" onclick="alert(1)">红</span><brx onload=alert(1)>`;

  // parseHtml keeps style values as written, so the notice is judged after HtmlText has drawn it.
  it.each([
    ['HtmlText', <HtmlText key="raw" html={HOSTILE} onLink={() => {}} />],
    ['a notice', <HtmlText key="notice" html={parseHtml(HOSTILE, 560)} />],
    ['MarkupLabel', <MarkupLabel key="label" html={HOSTILE} onLink={() => {}} />],
  ])('reaches the page only as listed tags, attributes and addresses in %s', (_, scene) => {
    const elements = [...draw(scene).querySelectorAll('*')];
    // No `a` is expected even where a handler is given, because Link draws only the content of a
    // refused address.
    expect(elements.filter(({ localName }) => !['div', 'span', 'img', 'br'].includes(localName))).toEqual([]);
    const attributes = elements.flatMap((element) =>
      [...element.attributes].map(({ name, value }) => `${name}=${value}`),
    );
    expect(attributes.join()).not.toMatch(/alert|evil|fixed/);
    // Without this, a renderer that draws nothing would pass.
    expect(attributes).toContain('src=/a.png');
  });

  it('keeps colours, entities and links', () => {
    const onLink = vi.fn();
    const html = '<p style="color:red">a&lt;b&#x4e2d;</p><a href="https://a.example/?x=1&amp;y">去</a>';
    const page = draw(<HtmlText html={html} onLink={onLink} />);
    expect(page.querySelector('p')?.style.color).toBe('red');
    expect(page.textContent).toBe('a<b中去');
    page.querySelector('a')?.click();
    expect(onLink.mock.calls).toEqual([['https://a.example/?x=1&y']]);
  });

  it('cuts a notice down to spans, pictures and breaks', () => {
    // The line feed goes as a control character, `p` loses its tags but keeps its text, and `imgx`
    // vanishes because the whole name is compared.
    expect(parseHtml('<p>一\n<span style="color:red">二</span><br>三<imgx a=1></p>', 560)).toBe(
      `<div style='width:560px'><span>一</span><span style="color:red">二</span><br/><span>三</span></div>`,
    );
  });

  it('gives the elements of a rule text with their styles', () => {
    expect(htmlStrParser('<p style="text-align: center;">甲</p>\n<p><img src="a.png">乙</p>').children).toMatchObject([
      { nodeName: 'p', text: '甲', style: { 'text-align': 'center' } },
      { children: [{ nodeName: 'img', attributes: { src: 'a.png' } }] },
    ]);
  });
});

it('reads label markup into runs that inherit their style', () => {
  const red = { tag: 'font', color: 'red', size: 18 };
  // Tag names are matched in lower case except for breaks, so `<B>` only passes on the font style,
  // while `<b>` turns bold and is closed by `</x>`. `&lt;` lies outside every tag and so is
  // missing from `text`.
  expect(
    HtmlTextParser.parser('<font size=18 color=red>a<BR><B>b</B><b>c</x></font>&lt;\n<img src="p.png" width=40/>'),
  ).toEqual({
    text: 'abc',
    htmlStyle: [
      { text: 'a', style: red },
      { text: '\n', style: red },
      { text: 'b', style: red },
      { text: 'c', style: { ...red, tag: 'b', bold: true } },
      { text: '&lt;' },
      { text: '\n' },
      { text: '', style: { tag: 'img', src: 'p.png', width: 40 } },
    ],
  });
});

describe('chat text', () => {
  it.each([
    ['ab@1@cd', `ab${ONE}cd`, ['ab', 1, 'cd']],
    ['@19@ @0@', '@19@ @0@', ['@19@ @0@']],
    ['@01@', '@01@', [1]],
    ['@@1@', ONE, ['@', 1]],
    ['a@b@1@', 'a@b@1@', ['a@b', 1]],
  ])('scans %s', (text, markup, pieces) => {
    expect(chatStringTransHtml(text)).toBe(markup);
    expect(chatPieces(text)).toEqual(pieces);
  });

  // Only text pieces check the room, so eight emoji reach 16 units uncut. With nine, the empty
  // text between the last two finds the room at -1 and ends the preview.
  it.each([
    ['字'.repeat(15), '字'.repeat(15)],
    ['字'.repeat(16), `${'字'.repeat(15)}...`],
    ['@1@'.repeat(8), ONE.repeat(8)],
    ['@1@'.repeat(9), `${ONE.repeat(8)}...`],
    [`${'a'.repeat(15)}@1@b`, `${'a'.repeat(15)}${ONE}...`],
    [`${'a'.repeat(17)}@1@`, `${'a'.repeat(15)}...`],
    ['@<b>@', '@&lt;b&gt;@'],
    ['@'.repeat(499), `${'@'.repeat(15)}...`],
    [`@${'a'.repeat(99)}@`, `@${'a'.repeat(14)}...`],
  ])('previews %s', (text, preview) => {
    expect(chatStringTransSingleHtml(text)).toBe(preview);
  });

  it('shows typed brackets as text beside the emoji, and converts back', () => {
    const markup = chatStringTransHtml('<b>hi</b>@7@');
    const page = draw(<HtmlText html={markup} />);
    expect(page.textContent).toBe('<b>hi</b>');
    // The emoji is drawn as an svg that adds nothing to the text content.
    expect(page.querySelectorAll('svg')).toHaveLength(1);
    expect(htmlStringTransChat(markup)).toBe('<b>hi</b>@7@');
  });
});
