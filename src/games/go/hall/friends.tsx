import { HallPanel } from '#halls/hall-panel.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';

const PLACES = 10;

/** The hall's own friend list. No request fills it, so its places are all vacant. */
export class UIGoFriends extends HallPanel {
  protected readonly kind = GameKind.go;

  render() {
    return (
      <Page title="我的好友" backName="btn_close">
        {Array.from({ length: PLACES }, (_, place) => (
          <Row key={place} card leading={<Avatar nickName="友" />} title="虚位以待" />
        ))}
      </Page>
    );
  }
}
