/*
 * Lets the player pick an organisation from a list grouped by letter, or name one that the list
 * lacks. A search fetches the list, runsOf cuts it into runs that each carry a frame number, and a
 * frame loop raises the counter that decides which runs are drawn. The letter slider scrolls to
 * the run that carries the chosen letter. A tapped row and a name confirmed in UIOtherOrganization
 * both reach the caller through choose.
 */
import { Search } from 'lucide-preact';
import { createRef } from 'preact';
import { clock } from '#engine/clock.ts';
import { memo } from '#engine/memo.ts';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import { type ExamGame, OTHER_ORGANISATION, SELECT_TYPE } from '#protocol/exams.ts';
import type { DExamSchool, Organisation } from '#protocol/replies/exams.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { SliderSelect, UISliderSelect } from '#ui/widgets/selectors.tsx';
import { DExamBindInfo } from '../services/shared.ts';
import css from './examinee.module.css';

const MOST_ORGANISATIONS = 20_000;
/**
 * The most rows that are added to the page in one frame, counted across letters.
 */
const ROWS_A_FRAME = 200;
const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'].map((letter) => ({ title: letter, realData: letter }));

export interface FindOrganizationData {
  gametype: ExamGame;
  selectType: SELECT_TYPE;
  callBack(chosen: Organisation): unknown;
}

/** Rows of one letter that appear in the same frame. The first run of a letter carries it. */
interface Run {
  letter?: string;
  orgs: readonly Organisation[];
  frame: number;
}

/**
 * Cuts the groups so that no frame gets more than ROWS_A_FRAME rows. With 150 rows under A and 300
 * under B, frame 0 takes all of A and the first 50 of B, frame 1 the next 200 of B, and frame 2
 * the last 50. A group without rows yields no run, so its letter does not appear.
 */
function runsOf(groups: readonly DExamSchool[]): Run[] {
  const runs: Run[] = [];
  let count = 0;
  for (const { orgIndex, orgs: all } of groups) {
    for (let from = 0; from < all.length; ) {
      // Takes what is left of the current frame. The remainder is below ROWS_A_FRAME, so there is
      // room for at least one row and the loop moves on.
      const orgs = all.slice(from, from + ROWS_A_FRAME - (count % ROWS_A_FRAME));
      runs.push({ letter: from === 0 ? orgIndex : undefined, orgs, frame: Math.floor(count / ROWS_A_FRAME) });
      from += orgs.length;
      count += orgs.length;
    }
  }
  return runs;
}

type Choose = (chosen: Organisation) => void;

const OrganNameItem = ({ entry, onChoose }: { entry: Organisation; onChoose: Choose }) => (
  <Tap name="btn_organisation" onTap={() => onChoose(entry)}>
    {entry.orgName}
  </Tap>
);

/**
 * Runs already drawn can be skipped while the frame counter rises, because the run objects and
 * onChoose stay the same from frame to frame.
 */
const OrganDataItem = memo(({ run, onChoose }: { run: Run; onChoose: Choose }) => (
  <section class={css.run} data-letter={run.letter}>
    {run.letter && <h2>{run.letter}</h2>}
    {run.orgs.map((entry, index) => (
      <OrganNameItem key={index} entry={entry} onChoose={onChoose} />
    ))}
  </section>
));

/** The whole list comes at once, and is drawn over several frames. */
export class UIFindOrganization extends Screen<FindOrganizationData> {
  @observable private word = '';
  /**
   * Undefined means that no list has arrived yet and shows the pending view; an empty array means
   * that nothing was found.
   */
  @observable private runs: readonly Run[] | undefined = undefined;
  @observable private frame = 0;
  @observable private failure: string | undefined = undefined;
  private readonly letters = new UISliderSelect<string>((letter) => this.jumpTo(letter));
  private readonly panel = createRef<HTMLDivElement>();

  override onLoadCompleted(): void {
    this.word = '';
    this.runs = undefined;
    this.letters.refreshView(LETTERS);
    this.search();
  }

  override onDisable(): void {
    this.runs = undefined;
  }

  /**
   * A field rather than a method, so that each render passes the same function to the memoised
   * runs.
   */
  private readonly choose = (chosen: Organisation) => this.closeAfter(() => this.data.callBack(chosen));

  private search(): void {
    void this.oneAtATime(() => this.busy(this.load()));
  }

  private async load(): Promise<void> {
    const { gametype, selectType } = this.data;
    this.failure = undefined;
    this.panel.current?.scrollTo(0, 0);
    // The whole list is asked for in one request, since a reply replaces the runs and nothing here
    // fetches a further page.
    const asking = DExamBindInfo.reqOrganList(gametype, '', this.word, selectType, 1, MOST_ORGANISATIONS);
    const reply = await this.own(telling(asking));
    if (!reply.ok) {
      // The message takes the place of the list only while runs is undefined. After an earlier
      // success the old rows stay.
      this.failure = reply.msg;
      return;
    }
    this.runs = runsOf(reply.data?.list ?? []);
    this.frame = 0;
    const lastFrame = this.runs.at(-1)?.frame ?? 0;
    // Keeps load, and with it the busy state, going until the last run may be drawn. With a
    // lastFrame of 2 the steps raise frame to 1, 2 and 3, and the third one stops the loop. An
    // empty list ends on the first step.
    await new Promise<void>((done) => {
      const step = () => {
        if (this.frame++ < lastFrame) return;
        this.clearTimer(step);
        done();
      };
      clock.frameLoop(this, step);
    });
  }

  /**
   * Only the first run of a letter has it as data-letter, so the match is the start of that
   * letter. A letter that has no rows, or is not drawn yet, leaves the list where it is.
   */
  private jumpTo(letter: string): void {
    const panel = this.panel.current;
    const group = panel?.querySelector<HTMLElement>(`[data-letter="${letter}"]`);
    if (group) panel?.scrollTo(0, group.offsetTop);
  }

  private askOther(): void {
    const { gametype, selectType } = this.data;
    // The id goes into the field that belongs to the kind asked for: orgId for a school,
    // trainOrgId for a training organisation. The contact form checks those same fields.
    const id = selectType === SELECT_TYPE.SCHOOL ? { orgId: OTHER_ORGANISATION } : { trainOrgId: OTHER_ORGANISATION };
    const callBack = (orgName: string) => this.choose({ orgName, ...id });
    uicenter.show('OtherOrganization', UILayer.notice, { data: { gametype, callBack } });
  }

  private rows() {
    const { runs, frame, failure } = this;
    if (!runs) return <Pending failure={failure} onRetry={() => this.search()} />;
    if (runs.length === 0) return <Empty name="box_empty">没有找到相关机构</Empty>;
    // Later runs yield false, which draws nothing, until the counter reaches their frame.
    return runs.map(
      (run, index) => run.frame <= frame && <OrganDataItem key={index} run={run} onChoose={this.choose} />,
    );
  }

  render() {
    const search = (
      <Button name="btn_find" variant="link" small onTap={() => this.search()}>
        搜索
      </Button>
    );
    const header = (
      <div class={css.search}>
        <Field
          name="input_find"
          search
          label="机构名称"
          placeholder="输入名称查找"
          boxed
          icon={Search}
          suffix={search}
          value={this.word}
          onInput={(text) => (this.word = text)}
          onEnter={() => this.search()}
        />
        <SliderSelect name="list_letters" of={this.letters} />
      </div>
    );
    const other = (
      <Button name="btn_other" variant="secondary" onTap={() => this.askOther()}>
        其他机构 / 无
      </Button>
    );
    const title = this.data.selectType === SELECT_TYPE.SCHOOL ? '选择单位/学校' : '选择培训机构';
    return (
      <Page title={title} header={header} footer={other} bare>
        <div ref={this.panel} class={css.list} data-name="panel_list">
          {this.rows()}
        </div>
      </Page>
    );
  }
}

export interface OtherOrganizationData {
  gametype: ExamGame;
  callBack(name: string): unknown;
}

const CHOICES = [
  { value: true, label: '其他机构', name: 'cb_other' },
  { value: false, label: '无', name: 'cb_none' },
];

export class UIOtherOrganization extends Screen<OtherOrganizationData> {
  @observable private hasOne = true;
  @observable private typed = '';

  override onLoadCompleted(): void {
    this.hasOne = true;
    this.typed = '';
  }

  private confirm(): void {
    // Choosing none hands over 无 as the name and ignores the typed text, so only the other choice
    // can be refused for being empty.
    const name = this.hasOne ? this.typed : '无';
    if (name) this.closeAfter(() => this.data.callBack(name));
    else uicenter.createWaitBox('请输入机构名称');
  }

  render() {
    const actions = (
      <>
        <Button name="btn_cancel" variant="secondary" onTap={() => this.close()}>
          取消
        </Button>
        <Button name="btn_confirm" onTap={() => this.confirm()}>
          确定
        </Button>
      </>
    );
    return (
      <Dialog title="其他机构" actions={actions}>
        <RadioGroup
          label="所属机构"
          options={CHOICES}
          value={this.hasOne}
          onChange={(value) => (this.hasOne = value)}
        />
        <Field
          name="input_name"
          label="机构名称"
          placeholder="机构名称"
          boxed
          disabled={!this.hasOne}
          value={this.typed}
          onInput={(text) => (this.typed = text)}
        />
      </Dialog>
    );
  }
}
