/*
 * Draws the player's lives in two forms: a row of hearts with a help text that a tap closes, and a
 * single heart with a number.
 */
import { CircleHelp, Heart } from 'lucide-preact';
import { useState } from 'preact/hooks';
import { DUser } from '#core/user.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import css from './capture.module.css';

const HELP = '闯关失败消耗1点生命值。\n生命值每天恢复。';

function EatHpItem({ isFull }: { isFull: boolean }) {
  return <Heart class={css.heart} size={41} data-name="item_hp" data-full={isFull} aria-hidden />;
}

export function LifeRow() {
  const [showsHelp, setShowsHelp] = useState(false);
  // Hearts are full below index `eatHp`: with 3 of 5 lives, indices 0 to 2 are full and 3 and 4
  // are empty.
  const { eatHp, eatMaxHp } = DUser;
  return (
    <div class={css.lives}>
      <span role="img" aria-label={`生命值${eatHp}/${eatMaxHp}`} data-name="list_hp">
        {Array.from({ length: eatMaxHp }, (_, index) => (
          <EatHpItem key={index} isFull={index < eatHp} />
        ))}
      </span>
      <IconButton name="img_help" icon={CircleHelp} size={36} label="生命值说明" onTap={() => setShowsHelp(true)} />
      {showsHelp && (
        <Tap name="box_hp_tips" class={css.help} onTap={() => setShowsHelp(false)}>
          {HELP}
        </Tap>
      )}
    </div>
  );
}

/**
 * The number is passed in rather than read from `DUser`, so the result screen can show a figure it
 * worked out itself.
 */
export function LifeCount({ count }: { count: number }) {
  return (
    <span class={css.count}>
      <Heart class={css.heart} size={32} data-full aria-label="生命值" />
      <b data-name="label_hp_num">{`X${count}`}</b>
    </span>
  );
}
