import { onAccountChange } from '#core/user.ts';
import { forgetLeft } from '#net/socket/said.ts';
import { calls } from './calls/calls.ts';
import { forgetOwnGame, hearOwnGames } from './online/own-game.ts';
import { CGameMgr } from './router.ts';
import { CTableMgr } from './tables/table-manager.ts';

// A desk, and the controller of a cancelled search or a waiting room, outlast their screens but not their account.
onAccountChange(() => {
  CGameMgr.clearAllGame();
  forgetLeft();
  CTableMgr.forgetRoom();
  forgetOwnGame();
  calls.forget();
});

hearOwnGames();
