interface Frame {
  width: number;
  height: number;
  x: number;
  y: number;
}

/** Draws an element into a PNG picture, by way of an SVG document that holds a self-contained copy of it. */
export async function capture(element: Element, { width, height, x, y }: Frame): Promise<Blob> {
  const content = new XMLSerializer().serializeToString(standaloneCopy(element));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><foreignObject width="100%" height="100%">${content}</foreignObject></svg>`;
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  await image.decode();
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.drawImage(image, x, y);
  return canvas.convertToBlob({ type: 'image/png' });
}

/** An SVG picture sees neither the page's style sheets nor the network, so styles and pictures are copied in. */
function standaloneCopy(node: Node, isRoot = true): Node {
  const copy = node.cloneNode(false);
  if (node instanceof Element && (copy instanceof HTMLElement || copy instanceof SVGElement)) {
    const style = getComputedStyle(node);
    for (const property of style) copy.style.setProperty(property, style.getPropertyValue(property));
    if (isRoot) Object.assign(copy.style, { position: 'relative', inset: '0', margin: '0' });
  }
  if (node instanceof HTMLImageElement && copy instanceof HTMLImageElement && node.naturalWidth > 0) {
    const canvas = Object.assign(document.createElement('canvas'), {
      width: node.naturalWidth,
      height: node.naturalHeight,
    });
    canvas.getContext('2d')?.drawImage(node, 0, 0, canvas.width, canvas.height);
    copy.src = canvas.toDataURL();
  }
  for (const child of node.childNodes) copy.appendChild(standaloneCopy(child, false));
  return copy;
}
