import type { DGameEnd, ServerColor } from '#protocol/game.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const WON = 1;

/** Tells the player of his prize, then of his card, each waiting for the one before, and then goes on. */
export function showAwards(end: DGameEnd, color: ServerColor, then: () => void): void {
  const prize = end.zgh?.find(({ c }) => c === color);
  const tip = prize?.hs === WON ? `恭喜您获得${prize.am}元` : !prize?.hs && prize?.msg;
  const next = () => showCard(end, color, then);
  if (tip) uicenter.showSystemTip({ tip, onlyConfirm: true, okTxt: '我知道了', okCall: next, backCall: next });
  else next();
}

function showCard({ nar }: DGameEnd, color: ServerColor, callBack: () => void): void {
  const card = nar?.findLast(({ c }) => c === color);
  if (card?.t === WON && card.ct) {
    const data = { cardType: card.ct, periods: card.per, cardUrl: card.cu, titleUrl: card.tu, callBack };
    uicenter.show('CardRecive', UILayer.sceneTop, { data });
  } else {
    callBack();
  }
}
