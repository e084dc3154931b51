/*
 * Supplies a sample call that opens the certificate screen with a drawing made here, so that
 * screen can be shown without asking the server.
 */
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 400"><path d="M0 0h300v400H0z" fill="#fffdf8"/>
<path d="M12 12h276v376H12zM17 17h266v366H17z" fill="none" stroke="#d9b36a" stroke-width="1.5"/>
<g text-anchor="middle" font-family="serif"><text x="150" y="110" font-size="44" fill="#b5301f">荣誉证书</text>
<text x="150" y="190" font-size="24">青山</text><text x="150" y="230" font-size="15">荣获五子棋局数榜第一名</text>
<circle cx="150" cy="310" r="30" fill="#b5301f"/><text x="150" y="317" font-size="20" fill="#f0d89f">枰澜</text></g></svg>`;
/**
 * The encoding is needed because the drawing is full of `#` colours, and a bare `#` in a URL
 * starts the fragment and would cut the picture off.
 */
const data = `data:image/svg+xml,${encodeURIComponent(drawing)}`;

export const samples: Samples = {
  UINumberRankCertificate: () => uicenter.show('UINumberRankCertificate', UILayer.sceneTop, { data }),
};
