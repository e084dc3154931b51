/*
 * Collects the settings of a go game in two dialogs, one for a friend room and one for a game
 * against the computer. Both use the same kind of board-rule choice; the room adds time settings,
 * the computer game a level. Confirming reads the current choices, joins them into one settings
 * object and hands it to the game manager.
 */
import { observable } from '#engine/observable.ts';
import { recordMatching } from '#halls/frame/match.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { TapGuard } from '#halls/rooms/tap-guard.ts';
import { SetupRow, TimeRuleChoice, TimeSteppers } from '#halls/stones/time-rule.tsx';
import { BoardPlay } from '#net/analytics/analytics-events.ts';
import { enterRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { DRAWN_COLOR, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GoColor } from '#rules/go/model.ts';
import { Button } from '#ui/kit/button.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { BoardRuleChoice, BoardRuleRows } from './board-rule.tsx';

/** The rules of a friend room. The choices stay for the next opening. */
export class UICreateRoom extends HallPanel<{ friendId?: string } | undefined> {
  protected readonly kind = GameKind.go;
  private readonly time = new TimeRuleChoice();
  private readonly board = new BoardRuleChoice(true);
  private readonly guard = new TapGuard();

  private create(): void {
    // A tap that the guard holds back ends here, before a room is asked for.
    if (!this.guard.passes()) return;
    const friendId = this.data?.friendId ?? '';
    // The fixed keys come after both spreads, so they win over a key of the same name in either
    // rule.
    void CGameMgr.startCreate({ ...this.time.rule, ...this.board.rule, t: this.kind, gt: GameGt.FRIEND, friendId });
  }

  render() {
    const create = (
      <Button name="btn_create_room" onTap={() => this.create()}>
        创建房间
      </Button>
    );
    return (
      <Dialog title="对局设置" wide onClose={() => this.close()} actions={create}>
        <TimeSteppers of={this.time} />
        <BoardRuleRows of={this.board} />
      </Dialog>
    );
  }
}

/**
 * Named because it is both the value of the first option and the level that each loading returns
 * to.
 */
const EASY = 3;

/**
 * Each value falls into a band of its own in `getDiffcultShowContent`: 3 is in the lowest, 5 in
 * the middle one and 9 in the highest. A changed value must stay in its band, or the game's title
 * will not match the choice.
 */
const LEVELS = [
  { value: EASY, name: 'check_easy', label: '初级' },
  { value: 5, name: 'check_middle', label: '中级' },
  { value: 9, name: 'check_high', label: '高级' },
];

/** The settings of a game against the server's computer. */
export class UIAiFight extends HallPanel {
  protected readonly kind = GameKind.go;
  @observable private level = EASY;
  /**
   * Observed as a whole, because loading replaces the object instead of resetting its fields.
   */
  @observable private board = new BoardRuleChoice(false);

  override onLoadCompleted(): void {
    this.level = EASY;
    this.board = new BoardRuleChoice(false);
  }

  private start(): void {
    const { bs, c, ha, km } = this.board.rule;
    // A drawn colour is settled here, once: `Math.random()` lies from 0 up to but not including 1,
    // so 0.5 and above gives black in half of the cases.
    const isBlack = c === DRAWN_COLOR ? Math.random() >= 0.5 : c === ServerColor.Black;
    const color = isBlack ? GoColor.BLACK : GoColor.WHITE;
    // Translates the short rule names into those of the computer game's settings, and the server's
    // colour into the one used by go's rules.
    const settings = { boardsize: bs, komi: km, color, handicap: ha, level: this.level };
    recordMatching(BoardPlay.computer);
    // The room is entered with the very object that the start call then receives, so both agree on
    // the drawn colour.
    enterRoom(RoomType.SERVER_AI, { rule: settings });
    void CGameMgr.startAi(this.kind, settings);
  }

  render() {
    const start = (
      <Button name="btn_start_game" onTap={() => this.start()}>
        开始对局
      </Button>
    );
    return (
      <Dialog title="人机对弈" wide onClose={() => this.close()} actions={start}>
        <SetupRow label="难度">
          <RadioGroup label="难度" options={LEVELS} value={this.level} onChange={(level) => (this.level = level)} />
        </SetupRow>
        <BoardRuleRows of={this.board} />
      </Dialog>
    );
  }
}
