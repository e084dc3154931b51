/*
 * Draws one item of the backpack with its picture, name, time left and a mark if it is in use. The
 * two exported helpers also serve the backpack panel, so the frame it stores in DUser is the same
 * value that is compared here to find the one being worn.
 */
import { DAY_SEC, HOUR_SEC } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { isPlayableKind } from '#protocol/kinds.ts';
import { type BackpackItem, DEFAULT_HEAD_FRAME, DItemType, DItemUseType } from '#protocol/replies/backpack.ts';
import { BoardTag, PieceTag } from '#ui/art/skin-tag.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar, Picture } from '#ui/kit/picture.tsx';
import css from './backpack.module.css';

const ART_SIZE = 180;
/**
 * Also stands in for a missing remainTime, so such an item shows no time. A value of 0 does show,
 * as 0 days and 0 hours.
 */
const NO_LIMIT = -1;

/**
 * The small picture wins over the big one, and an item with neither gives the default frame.
 */
export const frameOf = (item: BackpackItem) => item.smallPic || item.bigPic || DEFAULT_HEAD_FRAME;

export function isInUse(item: BackpackItem): boolean {
  // Both sides fall back to the default, so an item without pictures counts as worn when the user
  // has no frame set.
  if (item.props === DItemType.HEADERBOX) return frameOf(item) === (DUser.headBox || DEFAULT_HEAD_FRAME);
  return (item.props === DItemType.BOARD || item.props === DItemType.PIECE) && item.status === DItemUseType.USE;
}

/**
 * A head frame is previewed around the user's own avatar. Boards and pieces of a kind that cannot
 * be played fall through to the plain picture, like the remaining items.
 */
function Art({ item }: { item: BackpackItem }) {
  const { props, type, num } = item;
  if (props === DItemType.HEADERBOX)
    return <Avatar src={DUser.avatar} nickName={DUser.nickName} frame={frameOf(item)} size={ART_SIZE} />;
  if (props === DItemType.BOARD && isPlayableKind(type)) return <BoardTag kind={type} style={num} size={ART_SIZE} />;
  if (props === DItemType.PIECE && isPlayableKind(type)) return <PieceTag kind={type} style={num} size={ART_SIZE} />;
  return <Picture class={css.picture} src={item.smallPic || item.bigPic} fit="contain" />;
}

function TimeLeft({ ms }: { ms: number }) {
  // For 93,600,000 ms this gives 93,600 seconds: 1 day, and from the remaining 7,200 seconds 2
  // hours. Minutes are dropped, so the last hour reads 0 and 0.
  const seconds = ms / 1000;
  return (
    <Text name="label_time" size="s" tone="soft">
      剩余<Text tone="cinnabar">{Math.floor(seconds / DAY_SEC)}</Text>天
      <Text tone="cinnabar">{Math.floor((seconds % DAY_SEC) / HOUR_SEC)}</Text>小时
    </Text>
  );
}

export function PackageItem({ item, onTap }: { item: BackpackItem; onTap: () => unknown }) {
  // The count appears only in the names of kits, where a missing one reads as X0.
  const { name, props, count = 0, remainTime = NO_LIMIT } = item;
  const inUse = isInUse(item);
  return (
    <Tap name="package_item" class={css.item} selected={inUse} onTap={onTap}>
      {inUse && (
        <span class={css.inUse} data-name="box_use">
          使用中
        </span>
      )}
      <Art item={item} />
      <Text bold center clip>
        {props === DItemType.KIT ? `${name}X${count}` : name}
      </Text>
      {remainTime !== NO_LIMIT && <TimeLeft ms={remainTime} />}
    </Tap>
  );
}
