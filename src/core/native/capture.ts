import { dataUrlOf } from '../util/data-url.ts';

interface Frame {
  width: number;
  height: number;
  x: number;
  y: number;
}

/** Draws an element into a PNG picture, by way of an SVG document that holds a self-contained copy of it. */
export async function capture(element: Element, { width, height, x, y }: Frame): Promise<Blob> {
  const content = new XMLSerializer().serializeToString(await standaloneCopy(element));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><foreignObject width="100%" height="100%">${content}</foreignObject></svg>`;
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  await image.decode();
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.drawImage(image, x, y);
  return canvas.convertToBlob({ type: 'image/png' });
}

/** An SVG picture sees neither the page's style sheets nor the network, so styles and pictures are copied in. */
async function standaloneCopy(node: Node, isRoot = true): Promise<Node> {
  const copy = node.cloneNode(false);
  if (node instanceof Element && (copy instanceof HTMLElement || copy instanceof SVGElement)) {
    const style = getComputedStyle(node);
    for (const property of style) copy.style.setProperty(property, style.getPropertyValue(property));
    if (isRoot) Object.assign(copy.style, { position: 'relative', inset: '0', margin: '0' });
  }
  if (node instanceof HTMLImageElement && copy instanceof HTMLImageElement && node.naturalWidth > 0) {
    copy.src = await dataAddressOf(node);
  }
  for (const child of node.childNodes) copy.appendChild(await standaloneCopy(child, false));
  return copy;
}

/** A canvas gives no picture back that came from another origin, so that one's bytes are fetched. */
async function dataAddressOf(picture: HTMLImageElement): Promise<string> {
  const canvas = Object.assign(document.createElement('canvas'), {
    width: picture.naturalWidth,
    height: picture.naturalHeight,
  });
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  try {
    return canvas.toDataURL();
  } catch {
    const response = await fetch(picture.src);
    if (!response.ok) throw new Error(`No picture: ${response.status}`);
    return dataUrlOf(await response.blob());
  }
}
