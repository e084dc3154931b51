import type { Owner } from '#engine/owner.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DClubTableInfo, DClubTableList } from '#protocol/replies/clubs.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { DClubApi, PAGE_SIZE } from './api.ts';

/** A club's tables. Each page follows the last table number that is loaded. */
export function tableList(owner: Owner, roomId: () => Id, onPage?: (page: DClubTableList) => unknown) {
  return new AdaptionList<DClubTableInfo, DClubTableList>(owner, {
    load: (_, held) => DClubApi.reqTableList(roomId(), held.at(-1)?.tableSerial, PAGE_SIZE),
    onPage,
    rows: (page) => page.tableVOList,
  });
}
