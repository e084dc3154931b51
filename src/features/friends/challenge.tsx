/*
 * Lets the player choose a game and opens that game's room set-up with a friend to invite.
 * GamePicker only draws the choice and reports the tap; UIFight wraps it as a screen of its own
 * and passes the chosen kind to challenge(). For games other than go, challenge() first fetches
 * the join rules and opens nothing if that fails.
 */
import { GAMES } from '#core/games.ts';
import { Owner } from '#engine/owner.ts';
import { rulesOf } from '#halls/frame/match.ts';
import { tellFailure } from '#net/http/failure.ts';
import { DJoinRule } from '#play/model/rules.ts';
import { GameGt, GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './friends.module.css';

const SETUP_SCREENS = {
  [GameKind.go]: 'GoCreateRoom',
  [GameKind.cchess]: 'CChessCreateRoomParamter',
  [GameKind.chess]: 'ChessCreateRoom',
  [GameKind.checkers]: 'CheckersCreateRoom',
  [GameKind.gobang]: 'GoBangCreateRoom',
  [GameKind.sudoku]: 'SudokuCreateRoom',
} as const;

/** The picker has closed by the time the rules arrive. */
const rulesRequest = new Owner();

/** Opens a game's friend-room set-up, with this friend as the one to invite. */
export async function challenge(kind: PlayableKind, friendId: string): Promise<void> {
  // Go's set-up gets the friend alone, without resp, so it opens at once with no request.
  if (kind === GameKind.go) return uicenter.show(SETUP_SCREENS[kind], UILayer.sceneTop, { data: { friendId } });
  const reply = await DJoinRule.reqRoomRule(rulesRequest);
  if (!reply.ok) return tellFailure(reply);
  // Sudoku is handed just its own rules of the FRIEND type. The other games get the reply as it
  // came, rules of other kinds included, so their screens must pick out what they need.
  const resp =
    kind === GameKind.sudoku ? rulesOf(kind, reply.data).filter(({ gt }) => gt === GameGt.FRIEND) : reply.data;
  uicenter.show(SETUP_SCREENS[kind], UILayer.sceneTop, { data: { friendId, resp } });
}

interface GamePickerProps {
  kinds: readonly PlayableKind[];
  onPick: (kind: PlayableKind) => unknown;
  onClose: () => unknown;
}

export function GamePicker({ kinds, onPick, onClose }: GamePickerProps) {
  return (
    <Sheet title="约战" onClose={onClose}>
      <div class={css.games} data-name="box_games">
        {kinds.map((kind) => {
          // The game's key serves three times: as the list key, in the button's name and as the
          // name of the CSS variable for its colour.
          const { key, name } = GAMES[kind];
          return (
            <Tap key={key} name={`btn_fight_${key}`} style={{ background: `var(--${key})` }} onTap={() => onPick(kind)}>
              <Emblem kind={kind} size={104} />
              {name}
            </Tap>
          );
        })}
      </div>
    </Sheet>
  );
}

/** The short choice of games for a friend who was found by a search. */
export class UIFight extends Screen<{ playerId: string }> {
  private pick(kind: PlayableKind): void {
    // Closing first is possible because the request in challenge() belongs to rulesRequest and not
    // to this screen.
    this.close();
    void challenge(kind, this.data.playerId);
  }

  render() {
    const kinds = [GameKind.go, GameKind.cchess, GameKind.chess] as const;
    return <GamePicker kinds={kinds} onPick={(kind) => this.pick(kind)} onClose={() => this.close()} />;
  }
}
