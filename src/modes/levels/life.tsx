/*
 * Reads, shows and sells the life points that levels cost. The points live in DUser, under the
 * field that GAMES names for the game, so the bar and the request share them without passing them
 * on. Buying goes through a dialog whose callback runs the caller's own follow-up; for the bar
 * that is a fresh reading.
 */
import { CircleHelp, Heart, Plus } from 'lucide-preact';
import { useState } from 'preact/hooks';
import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import type { ToldResult } from '#net/http/failure.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './levels.module.css';
import { DEndGameHealth } from './requests.ts';

const HELP = '闯关需要生命值。\n生命值不足时，可以点击加号购买。';

/** Reads a game's life points into `DUser`. A failure is told. */
export async function reqHpData(kind: PlayableKind): Promise<ToldResult> {
  const reply = await DEndGameHealth.reqEndGameHealth(kind);
  const { hpField } = GAMES[kind];
  // A failed or empty reply keeps the last known points, and a game without such a field stores
  // nothing. The reply is returned in each case.
  if (reply.ok && reply.data && hpField) DUser[hpField] = reply.data.currentHealth;
  return reply;
}

/**
 * It does not change the points itself: onBought has to have them read again, as LifeBar does, or
 * pass the news on.
 */
export function buyLife(type: PlayableKind, onBought: () => unknown): void {
  const callFun = () => {
    uicenter.createWaitBox('购买成功');
    onBought();
  };
  uicenter.show('ComEndgameHpBuyItem', UILayer.dialog, { data: { type, callFun }, group: GAME_GROUPS[type] });
}

/** The player's life points, with their help and the way to buy more. */
export function LifeBar({ kind }: { kind: PlayableKind }) {
  const [showsHelp, setShowsHelp] = useState(false);
  // A game without life points has no field here, and the bar then shows x0.
  const { hpField } = GAMES[kind];
  return (
    <div class={css.life}>
      <Heart class={css.heart} size={36} aria-label="生命值" />
      <b data-name="label_hp">x{hpField ? DUser[hpField] : 0}</b>
      <IconButton
        name="btn_hp_add"
        icon={Plus}
        size={34}
        label="购买生命值"
        onTap={() => buyLife(kind, () => reqHpData(kind))}
      />
      <IconButton name="img_help" icon={CircleHelp} size={34} label="生命值说明" onTap={() => setShowsHelp(true)} />
      {showsHelp && (
        <Tap name="box_hp_tips" class={css.help} onTap={() => setShowsHelp(false)}>
          {HELP}
        </Tap>
      )}
    </div>
  );
}
