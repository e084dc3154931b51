import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 400"><path d="M0 0h300v400H0z" fill="#fffdf8"/>
<text x="150" y="210" font-size="44" text-anchor="middle" fill="#b5301f">荣誉证书</text></svg>`;
const data = `data:image/svg+xml,${encodeURIComponent(drawing)}`;

export const samples: Samples = {
  UINumberRankCertificate: () => uicenter.show('UINumberRankCertificate', UILayer.sceneTop, { data }),
};
