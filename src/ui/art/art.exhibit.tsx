/*
 * Lays out the emoji, the gifts and the skins of boards and pieces on one page, so that they can
 * be looked over side by side. It holds no state and takes its lists from the modules that own
 * them, so a new gift, style or playable kind appears here by itself.
 */
import { SKIN_STYLES } from '#core/skins.ts';
import { PLAYABLE_KINDS } from '#protocol/kinds.ts';
import { Card, Line } from '../kit/layout.tsx';
import { Page } from '../kit/page.tsx';
import { EMOJI_COUNT } from '../rich/chat.ts';
import { Emoji } from './emoji.tsx';
import { GIFTS, GiftPicture } from './gifts.tsx';
import { BoardTag, PieceTag } from './skin-tag.tsx';

export function Art() {
  // Emoji and gifts are numbered from 1, hence index + 1. Gift names serve as keys, so they have
  // to differ.
  return (
    <Page title="表情、礼物与皮肤">
      <Card>
        <Line wrap gap={10}>
          {Array.from({ length: EMOJI_COUNT }, (_, index) => (
            <Emoji key={index} index={index + 1} size={60} />
          ))}
        </Line>
      </Card>
      <Card>
        <Line wrap gap={10}>
          {GIFTS.map(({ name }, index) => (
            <GiftPicture key={name} gift={index + 1} size={94} />
          ))}
        </Line>
      </Card>
      <Card>
        {SKIN_STYLES.map((style) => (
          <Line key={style} wrap gap={10}>
            {PLAYABLE_KINDS.map((kind) => (
              <BoardTag key={kind} kind={kind} style={style} size={94} />
            ))}
            {PLAYABLE_KINDS.map((kind) => (
              <PieceTag key={kind} kind={kind} style={style} size={94} />
            ))}
          </Line>
        ))}
      </Card>
    </Page>
  );
}
