import { DUser } from '#core/user.ts';
import { watch } from '#engine/observable.ts';
import { CGameMgr } from './router.ts';
import { CTableMgr } from './tables/table-manager.ts';

// A desk, and the controller of a cancelled search or a waiting room, outlast their screens but not their account.
watch(
  () => DUser.uid,
  () => {
    CGameMgr.clearAllGame();
    CTableMgr.forgetRoom();
  },
  { skipFirst: true },
);
