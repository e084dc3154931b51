/*
 * Reads the JSON that holds a text with its pictures, and draws the text above them. The reader is
 * separate from the component because the teacher row of the search needs just the text.
 */
import { parseJsonObject } from '#protocol/envelope.ts';
import { PictureColumn } from '#ui/widgets/long-content.tsx';
import css from './catalogue.module.css';

/** A description or an introduction. One without `imgs` counts as none, whatever its text. */
export function readIllustrated(json: string | undefined): { text: string; imgs: string[] } {
  // When no object comes out of the JSON, both fields are undefined and the result is empty.
  const { text, imgs } = parseJsonObject(json) ?? {};
  if (!imgs) return { text: '', imgs: [] };
  // Parts of the wrong type are dropped and the rest is kept: `imgs` of ['a', 3] gives ['a'], and
  // a text that is a number gives ''.
  return {
    text: typeof text === 'string' ? text : '',
    imgs: Array.isArray(imgs) ? imgs.filter((address) => typeof address === 'string') : [],
  };
}

export function Illustrated({ json, name }: { json: string | undefined; name: string }) {
  const { text, imgs } = readIllustrated(json);
  return (
    <>
      {text && (
        <p class={css.prose} data-name={name}>
          {text}
        </p>
      )}
      <PictureColumn pictures={imgs} />
    </>
  );
}
