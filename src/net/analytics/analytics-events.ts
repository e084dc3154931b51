/** The ids of the taps that are counted: the area, then the control. */

type Currency = 'coin' | 'diamond' | 'yuanbao';

/** What every hall has. */
export type HallControl =
  Currency | 'head' | 'list' | 'mall' | 'pack' | 'watch' | 'more' | `more_${'info' | 'set' | 'way'}` | 'play_friend';

/** What the four halls with three computer levels and a rated match add. */
type BoardControl =
  | HallControl
  | 'play_robot'
  | `machine_${'junior' | 'middle' | 'high'}`
  | `play_random_${'assess' | 'five' | 'ten' | 'twenty'}`;

type GameName = 'go' | 'cchess' | 'chess' | 'checkers' | 'gobang' | 'sudoku';

type LobbyControl =
  | Currency
  | GameName
  | 'activity'
  | 'check'
  | 'check_button'
  | 'head'
  | 'mall'
  | 'market'
  | 'match'
  | 'match_carousel'
  | 'more'
  | `more_${'about' | 'bill' | 'card' | 'friend' | 'info' | 'popular' | 'set' | 'suggest' | 'wallet'}`
  | 'news'
  | 'roulette'
  | 'teach'
  | 'watch';

type GoControl =
  | HallControl
  | 'card'
  | 'challenge'
  | 'history'
  | 'play_random'
  | `play_random_${'five' | 'ten' | 'thirty'}`
  | 'play_robot'
  | 'to_confirm';

type SudokuControl =
  | HallControl
  | 'ad'
  | 'athletes'
  | 'exercises'
  | `exercises_${'easy' | 'normal' | 'hard' | 'veryhard' | 'hell'}`
  | 'forum'
  | 'history'
  | 'hurdle'
  | 'play_coin'
  | `play_coin_${'new' | 'junior' | 'middle' | 'high'}`
  | 'play_random'
  | `play_random_${'unrestricted' | 'junior' | 'middle' | 'high'}`
  | 'teach'
  | 'teaching_graphic';

export type TapEvent =
  | `home_${LobbyControl}`
  | `cchess_${BoardControl | 'play_random' | 'more_history' | 'hurdle'}`
  | `${'chess' | 'checkers'}_${BoardControl | 'play_random' | 'history'}`
  | `gobang_${BoardControl | 'history'}`
  | `go_${GoControl}`
  | `sudoku_${SudokuControl}`
  // "my event" is counted with its blank.
  | `event_${GameName | 'recommend_event' | 'the_official_event' | 'cooperative_game' | 'my event' | 'search'}`
  | `information_${GameName | 'recommended'}`
  | `watch_${GameName | 'pk' | 'plpk' | 'pk_go' | 'pk_cchess'}`
  | `card_${'voucher' | 'coupons' | 'expired_card_voucher'}`
  | `wallet_${'zfb' | 'earnings' | 'record' | 'withdrawal'}`;

/** How far a player got, in the order in which the steps come. */
export type BehaviorStep = 'LOBBY' | 'MODULE' | 'PLAY_AGAINST' | 'MATCHING' | 'MATCHING_SUCCESS' | 'ENDGAME';

export enum BehaviorArea {
  leftSudoku = -2,
  boardGames = 1,
  sudoku = 2,
  competitions = 3,
}

/** The `item` of a step in the board games. Competitions and the step "MODULE" always send 1. */
export enum BoardPlay {
  match = 1,
  friendRoom = 2,
  computer = 3,
}

/** The `item` of a step in sudoku. */
export enum SudokuPlay {
  match = 1,
  goldTable = 2,
  friendRoom = 3,
  daily = 4,
}
