import { DUser } from '#core/user.ts';
import { watch } from '#engine/observable.ts';
import { CGameMgr } from './router.ts';
import { CTableMgr } from './tables/table-manager.ts';

// A controller that outlived its account would ask for its game again when the next account's socket logs in.
watch(
  () => DUser.uid,
  () => {
    CGameMgr.clearAllGame();
    CTableMgr.forgetRoom();
  },
  { skipFirst: true },
);
