import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { telling } from '#net/http/failure.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { DropDown } from '#ui/kit/choice.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { type LoadedPage, untilEmpty } from '#ui/widgets/adaption-list.ts';
import { UISliderSelect } from '#ui/widgets/selectors.tsx';
import { DMatchAgainstTitle, type DMatchRound } from '../records.ts';
import css from './results.module.css';

const MOST_ROWS = 100;

/** Ordinary competitions ask for no further page by then. The last one is shown whole, as the own row is one more. */
export const isCut = ({ competitionType }: DMatchRule, rows: number) =>
  (competitionType === 0 || competitionType === 1) && rows >= MOST_ROWS;

export const untilCut = (rule: DMatchRule) => (page: LoadedPage<unknown, unknown>) =>
  isCut(rule, page.total) ? 'end' : untilEmpty(page);

interface ChoiceTerms {
  code: string;
  /** The round to begin with, where there are several. */
  startRound(head: DMatchAgainstTitle): number;
  onChange(what: 'round' | 'group'): void;
}

/** The rounds that have been paired, and the round and group that a screen shows. Made anew at each showing. */
export class RoundChoice {
  @observable head: DMatchAgainstTitle | undefined;
  @observable selectRing = 0;
  /** 0 for a round without groups. */
  @observable selectGroup = 0;
  @observable private failed = false;
  readonly bar = new UISliderSelect<number>((round) => round !== this.selectRing && this.onChangeRingClick(round));

  constructor(
    private readonly owner: Owner,
    private readonly terms: ChoiceTerms,
  ) {}

  get round(): DMatchRound | undefined {
    return this.head?.rounds[this.selectRing - 1];
  }

  get key(): string {
    return `${this.selectRing}-${this.selectGroup}`;
  }

  async load(): Promise<void> {
    this.failed = false;
    const reply = await this.owner.own(telling(DMatchAgainstTitle.req(this.terms.code)));
    this.failed = !reply.ok;
    if (!reply.ok) return;
    const head = reply.data;
    this.head = head;
    if (head.rounds.length === 0) return;
    this.onChangeRingClick(head.rounds.length > 1 ? this.terms.startRound(head) : head.currentRound);
    this.bar.refreshView(
      head.rounds.map(({ title, round }) => ({ title, realData: round })),
      this.selectRing,
    );
  }

  private onChangeRingClick(round: number): void {
    this.selectRing = round;
    this.selectGroup = this.round?.groups?.[0] ?? 0;
    this.terms.onChange('round');
  }

  private onChangeGroupClick(group: number): void {
    if (group === this.selectGroup) return;
    this.selectGroup = group;
    this.terms.onChange('group');
  }

  /** Nothing for a single group. */
  groupSelect(): ComponentChildren {
    const options = (this.round?.groups ?? []).map((_, index) => ({ value: index + 1, label: `第${index + 1}组` }));
    return (
      options.length > 1 && (
        <DropDown
          name="btn_box"
          label="分组"
          class={css.group}
          placeholder={`第${this.selectGroup}组`}
          options={options}
          value={this.selectGroup}
          onChange={(group) => this.onChangeGroupClick(group)}
        />
      )
    );
  }

  /** What stands in place of a list while no round is chosen. */
  placeholder(empty: string): ComponentChildren {
    if (this.failed) return <Failed onRetry={() => this.load()} />;
    return this.head ? <Empty name="box_empty">{empty}</Empty> : <Loading />;
  }
}
