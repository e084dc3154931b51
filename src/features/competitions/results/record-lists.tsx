/*
 * Shows lists of competition games, either for a chosen round and group or for one player round by
 * round. A RecordKind holds what differs between games of two and puzzles, so the puzzle screens
 * are subclasses that swap that one field. Choosing a round or group asks KeptLists to show the
 * list under its key, handing over a function that makes one. The shown list is drawn by
 * RecordList, and a tap on a row ends in openGame, run through oneAtATime.
 */
import type { ComponentChildren, FunctionComponent } from 'preact';
import { serverNow } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { getMatching } from '#halls/live/running-match.ts';
import { RecordMgr } from '#play/replay/records.ts';
import { CGameMgr } from '#play/router.ts';
import { BOTH_ABSENT, BYE } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { UISliderSelect } from '#ui/widgets/selectors.tsx';
import parts from '../parts.module.css';
import { periodText, RoundBar, roundTabs } from '../parts.tsx';
import { DMatchAgainst, DMatchAgainstSudoku, type Pairings } from '../records.ts';
import { KeptLists } from './kept-lists.ts';
import {
  PuzzleHeader,
  type RecordItemProps,
  UICompetitionRecordItem,
  UICompetitionSudokuRecordItem,
} from './record-items.tsx';
import css from './results.module.css';
import { isCut, RoundChoice, untilCut } from './round-choice.tsx';

/** How the records of games of two differ from those of puzzles. */
interface RecordKind {
  request: typeof DMatchAgainst.req;
  Item: FunctionComponent<RecordItemProps>;
  /** A table with these captions, in place of cards. */
  Header: FunctionComponent | undefined;
  /** Whether a game would give the puzzle away to those who have not yet played the round. */
  isSecret(row: DMatchAgainst, arranged: boolean): boolean;
}

const PAIRINGS: RecordKind = {
  request: DMatchAgainst.req,
  Item: UICompetitionRecordItem,
  Header: undefined,
  // Sudoku can also turn up among the pairings, and there it is held back only when the players
  // sit at numbered tables.
  isSecret: ({ type }, arranged) => arranged && type === GameKind.sudoku,
};

const PUZZLES: RecordKind = {
  request: DMatchAgainstSudoku.req,
  Item: UICompetitionSudokuRecordItem,
  Header: PuzzleHeader,
  isSecret: () => true,
};

/**
 * Goes through the reasons not to open a game, in order, and starts watching only when none
 * applies. Without secretUntil the limit is 0, which the server's time has long passed, so that
 * test lets the row through.
 */
async function openGame(
  screen: Owner,
  { result, startTime, type, gameId }: DMatchAgainst,
  secretUntil = 0,
): Promise<void> {
  // These two results are themselves the message shown to the user.
  if (result === BYE || result === BOTH_ABSENT) return uicenter.createWaitBox(result);
  if (startTime > serverNow()) return uicenter.createWaitBox('对局还未开始');
  if (serverNow() < secretUntil) return uicenter.createWaitBox('本轮次结束后可查看对局');
  // For sudoku the record is fetched first, and a failed fetch ends the tap here. Only the success
  // of the reply counts; its data is not used.
  if (type === GameKind.sudoku && !(await screen.own(RecordMgr.getRecord(type, gameId))).ok) return;
  await getMatching(screen, () => CGameMgr.startWatch(gameId, type));
}

interface RecordListProps<Data> {
  kind: RecordKind;
  list: AdaptionList<DMatchAgainst, Data>;
  end?: ELoadType;
  children: (row: DMatchAgainst, index: number) => ComponentChildren;
}

/**
 * With a Header the rows lose their gap and sit flush, so that they join the captions as one
 * table. Without it they stay separate cards, 16 apart.
 */
function RecordList<Data>({ kind: { Header }, list, end = ELoadType.END, children }: RecordListProps<Data>) {
  const rows = (
    <PagedList list={list} name="panel_list" flush={!!Header} gap={Header ? 0 : 16} empty="暂无对局记录" end={end}>
      {children}
    </PagedList>
  );
  if (!Header) return rows;
  return (
    <div class={css.table}>
      <Header />
      {rows}
    </div>
  );
}

interface RoundRecords {
  list: AdaptionList<DMatchAgainst, Pairings>;
  /**
   * Set when a page arrives; it tells games whether the row at index 0 is to be marked as the
   * player's own.
   */
  hasOwn: boolean;
}

/** The games of a round and group, the player's own first. */
export class UICompetitionRecord extends QuietScreen<DMatchRule> {
  /**
   * A subclass replaces this through its own field initialiser, which runs after this class is
   * constructed. It may therefore be read in later calls such as newList and games, but not in a
   * constructor here.
   */
  protected readonly kind: RecordKind = PAIRINGS;
  @observable private choice: RoundChoice | undefined;
  private readonly lists = new KeptLists<RoundRecords>();

  override onLoadCompleted({ competitionCode: code }: DMatchRule): void {
    // Lists from an earlier showing are dropped first, since keys such as 1-0 would be the same
    // for another competition.
    this.lists.reset();
    const choice: RoundChoice = new RoundChoice(this, {
      code,
      startRound: ({ currentRound }) => currentRound,
      // The key joins round and group, so round 2 with group 1 is kept under 2-1. RoundChoice has
      // already updated both by the time it calls this.
      onChange: () => this.lists.show(choice.key, () => this.newList(choice)),
    });
    this.choice = choice;
    // Started after the field is set, so that render can show the choice's loading or failed state
    // while the reply is under way.
    void choice.load();
  }

  /**
   * Round and group are read once, here, so each list keeps asking for its own pair after the
   * choice has moved on.
   */
  private newList({ selectRing: rotation, selectGroup: group, round }: RoundChoice): RoundRecords {
    const { competitionCode: code, showLayout } = this.data;
    const list = new AdaptionList<DMatchAgainst, Pairings>(this, {
      load: (_, held) => {
        const last = held.at(-1);
        // The next page continues from the last held row, by start time in layout 0 and by table
        // number otherwise. On the first page nothing is held, so older is undefined.
        const older = showLayout === 0 ? last?.startTime : last?.tableNum;
        return this.kind.request({ code, rotation, group, older, bout: round?.boutCount });
      },
      // Uses records, which is declared further down, so no page may arrive before newList has
      // reached that line.
      onPage: ({ own }) => (records.hasOwn = !!own),
      // The own row comes beside the page, not within it, and goes in front on the first page
      // only. A first page of 20 rows thus gives 21.
      rows: ({ own, list: page }, isFirst) => (own && isFirst ? [own, ...page] : page),
      next: untilCut(this.data),
    });
    const records: RoundRecords = { list, hasOwn: false };
    return records;
  }

  private games({ round, key }: RoundChoice, records: RoundRecords) {
    const { Item, isSecret } = this.kind;
    const arranged = this.data.showLayout === 1;
    // A secret row carries the end of its round as the time before which openGame refuses it; the
    // others pass undefined.
    const open = (row: DMatchAgainst) => openGame(this, row, isSecret(row, arranged) ? round?.endTime : undefined);
    // In a competition of type 0 or 1, 100 bound rows bring the RECORDSHOWEND ending. At 99 this
    // is undefined, and RecordList falls back to END.
    const end = isCut(this.data, records.list.bindDatas.length) ? ELoadType.RECORDSHOWEND : undefined;
    // A new key makes Preact mount a fresh list for each round and group, in place of reusing the
    // old one's state.
    return (
      <RecordList key={key} kind={this.kind} list={records.list} end={end}>
        {(row, index) => (
          <Item
            row={row}
            arranged={arranged}
            own={records.hasOwn && index === 0}
            onTap={() => this.oneAtATime(() => open(row))}
          />
        )}
      </RecordList>
    );
  }

  render() {
    const { choice } = this;
    const { shown } = this.lists;
    // There is no round until the titles have loaded, as selectRing starts at 0 and the lookup is
    // one less; the controls stay away until then.
    const header = choice?.round && (
      <div class={parts.controls}>
        <RoundBar of={choice.bar} />
        <Line gap={20} justify="space-between">
          <Text name="label_time" size="s" tone="soft">
            {periodText(choice.round.startTime, choice.round.endTime)}
          </Text>
          {choice.groupSelect()}
        </Line>
      </div>
    );
    return (
      <Page title="对阵记录" bare header={header}>
        {choice && (shown ? this.games(choice, shown) : choice.placeholder('比赛开始后公布对阵'))}
      </Page>
    );
  }
}

export class UICompetitionSudokuRecord extends UICompetitionRecord {
  protected override readonly kind = PUZZLES;
}

export interface PlayerRecordData {
  competitionId: string;
  playerId: string | undefined;
  currentRound: number;
  rotations: DMatchRule['rotations'];
}

/** One player's games, round by round. */
export class UICompetitionPlayerRecord extends QuietScreen<PlayerRecordData> {
  /**
   * Only Item and Header are used from it here, since showRound fetches the history in the same
   * way for both kinds.
   */
  protected readonly kind: RecordKind = PAIRINGS;
  private readonly bar = new UISliderSelect<number>((round) => this.showRound(round));
  private readonly lists = new KeptLists<{ list: AdaptionList<DMatchAgainst, DMatchAgainst[]> }>();

  override onLoadCompleted({ rotations, currentRound }: PlayerRecordData): void {
    this.lists.reset();
    this.bar.refreshView(roundTabs(rotations), currentRound);
    // The first round is shown by this direct call; later ones come through the bar's callback.
    this.showRound(currentRound);
  }

  private showRound(round: number): void {
    const { competitionId, playerId } = this.data;
    this.lists.show(String(round), () => {
      const list = new AdaptionList<DMatchAgainst, DMatchAgainst[]>(this, {
        // Further pages go by start time alone, as a player's history has no table order.
        load: (_, held) => DMatchAgainst.reqHistory(competitionId, playerId, round, held.at(-1)?.startTime),
        rows: (rows) => rows,
      });
      return { list };
    });
  }

  render() {
    const { Item } = this.kind;
    const list = this.lists.shown?.list;
    const header = (
      <div class={parts.controls}>
        <RoundBar of={this.bar} />
      </div>
    );
    return (
      <Page title="选手战绩" bare header={header}>
        {list && (
          <RecordList key={this.bar.selected} kind={this.kind} list={list}>
            {(row) => (
              <Item row={row} arranged={false} own={false} onTap={() => this.oneAtATime(() => openGame(this, row))} />
            )}
          </RecordList>
        )}
      </Page>
    );
  }
}

export class UICompetitionSudokuPlayerRecord extends UICompetitionPlayerRecord {
  protected override readonly kind = PUZZLES;
}
