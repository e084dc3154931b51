/*
 * Runs a gobang exam on one board, from theory and board questions to a game against the AI. The
 * attempt object made in newAttempt holds the items and sends the requests, while this screen
 * draws them and passes stones and choices back to it. currentStep, the number of stones on the
 * board, decides whose turn it is and which stage of the opening has been reached, so a position
 * is drawn before its turn is worked out. hitCount carries the number of candidates from the
 * record or the dialog to the board.
 */
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import {
  type ExamGameData,
  ExamHeader,
  ExamSeat,
  QuestionLine,
  UIBoardExamGame,
} from '#modes/exams/attempt/play-screen.tsx';
import { GameLayout } from '#play/screen/layout.tsx';
import { ConfirmPad } from '#play/stones/confirm-pad.tsx';
import {
  type DCGoBangExamEnd,
  type DCGoBangExamQuestion,
  type DCGoBangExamSubmit,
  type ExamGameMove,
  type GobangExamKind,
  type GobangFinalGame,
  THEORY_QUESTION,
} from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { GOBANG_TERMS, GobangColor, gobangRuleOf } from '#rules/gobang/model.ts';
import { readGobangMove } from '#rules/gobang/play.ts';
import { getCfg } from '#rules/gobang/record.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { otherColor } from '#rules/stones/model.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GobangBoard } from '../board/board.tsx';
import { UIGobangBoard } from '../board/gobang-board.ts';
import { readGobangLine, stonesOfLine } from '../line.ts';
import { CGoBangExam } from './attempt.ts';
import css from './exams.module.css';
import { GameSelectItem, optionsOf } from './theory.tsx';

const { BLACK, WHITE } = GobangColor;
const group = uiCreateGroup.gobang;
const SKIN = 'style0';
/** The stones on the board when the number of candidates is declared, and when they are placed. */
const COUNT_STEP = 3;
const CANDIDATES_STEP = 4;

export interface GobangExamGameData extends ExamGameData {
  examType: GobangExamKind;
}

export class UIGoBangExamGame extends UIBoardExamGame<GobangExamGameData, CGoBangExam> {
  private readonly stones = new UIGobangBoard();
  @observable private playColor = BLACK;
  /** The chosen option, and the right one once it is known. */
  @observable private theorySelect: { op?: string; answer?: string } = {};
  /** The stones on the board, set-up stones included. */
  private currentStep = 0;
  private hitCount = 0;

  constructor() {
    super();
    // The board receives the result of play, which is false when the attempt does not accept a
    // move in the AI game.
    this.stones.playCall = (x, y, color) => this.play(encodeGobangMove(color, { x, y }));
    this.stones.hitPointCall = (points) => this.exam?.reqExamHitPoint(points);
  }

  protected newAttempt({ examType }: GobangExamGameData): CGoBangExam {
    this.drawLine('');
    this.playColor = BLACK;
    return new CGoBangExam(this, examType);
  }

  initUIFromData(): void {
    const question = this.exam?.data;
    if (!question) return;
    const { type, finish, choice, answer, book, answerBook } = question;
    const isTheory = type === THEORY_QUESTION;
    this.leaveItem();
    // A finished question brings the earlier choice and the right answer with it, so both can be
    // marked at once. An unfinished one starts with nothing chosen.
    this.theorySelect = finish ? { op: choice, answer } : {};
    if (isTheory) this.drawLine(book);
    else this.drawRecord(finish ? answerBook : book);
    // In a finished question the player is taken to be the side that moved last. With 5 stones in
    // answerBook, White would be next, so the player is shown as Black.
    this.playColor = finish ? otherColor(this.colorToMove) : this.colorToMove;
    if (isTheory) return;
    if (finish) this.moveOnSoon();
    else this.stones.startPlay(this.playColor);
  }

  showTheoryAnwerUI({ submitAnswer, answer }: DCGoBangExamSubmit): void {
    this.theorySelect = { op: submitAnswer, answer };
  }

  movePieceFromCmd(cmd: string): void {
    const stone = readGobangMove(cmd);
    if (stone) this.stones.move(stone);
    // Runs even when the command holds no readable move, so the board goes back to waiting either
    // way until startPlay is called again.
    this.stones.awaitPlay();
  }

  onMoveRefused(): void {
    this.stones.hideOnePiece();
  }

  initAiGame({ b = '' }: GobangFinalGame): void {
    this.leaveItem();
    // The record has to be drawn before takeTurn, which reads the currentStep and hitCount set
    // here.
    this.drawRecord(b);
    this.playColor = BLACK;
    this.takeTurn();
  }

  moveAiPieceFromCmd({ cmd, s }: ExamGameMove): void {
    this.movePieceFromCmd(cmd);
    // A step number that comes with the move wins over the local count; without one the count
    // rises by one. It must be set before takeTurn branches on it.
    this.currentStep = s ?? this.currentStep + 1;
    this.takeTurn();
  }

  showHitPoint(points: string): void {
    this.stones.showHitPoint(points);
  }

  /**
   * Clears the candidates placed so far and asks for the same number again, since hitCount is
   * kept.
   */
  resetPoints(): void {
    this.stones.resetPoints();
    this.collectPoints();
  }

  private get isGraded(): boolean {
    return this.data.examType === GameKind.gobang_exam;
  }

  refreshHall(): void {
    // The graded hall listens for this event and reloads its levels. A simulation changes none of
    // them, so it sends nothing.
    if (this.isGraded) stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
  }

  showEnd(result: DCGoBangExamEnd): void {
    // Besides ending the current item, this closes the count dialog, which must not outlive the
    // game it belongs to.
    this.leaveItem();
    uicenter.show(this.isGraded ? 'GoBangExamOver' : 'GoBangSimulationOver', UILayer.sceneTop, {
      data: { ...result, gameType: this.data.examType },
      group,
    });
  }

  protected override leaveItem(): void {
    super.leaveItem();
    uicenter.closeIfOpen('GoBangHitCount');
  }

  private get colorToMove(): GobangColor {
    // Black moves first, so an even count means Black's turn: 4 stones give Black and 5 give
    // White.
    return this.currentStep % 2 ? WHITE : BLACK;
  }

  /** A position to play from, with the candidates that its opening has named. */
  private drawRecord(record = ''): void {
    this.drawLine(record);
    const { bh = 0, ht } = getCfg(new FSgf(record));
    // A record without bh gives 0, which takeTurn reads as a count not yet declared.
    this.hitCount = bh;
    // With more than 4 stones the choice among the candidates is over, so an ht left in the record
    // is not shown.
    if (ht && this.currentStep <= CANDIDATES_STEP) this.stones.showHitPoint(ht);
  }

  private drawLine(record = ''): void {
    const line = readGobangLine(record);
    this.stones.reset();
    this.stones.awaitPlay();
    this.stones.showLine(line);
    // Counted from the same line that was just shown, so the turn and the opening stage agree with
    // the stones on the board.
    this.currentStep = stonesOfLine(line).length;
  }

  /** The player keeps black, and under the opening rule places the white second stone too. */
  private takeTurn(): void {
    const { stones, currentStep: step } = this;
    // Black is due at 0, 2, 4 stones and so on. At an odd count nothing is started here, and the
    // board waits for the other side, except for the second stone below.
    if (step % 2 === 0) stones.startPlay(BLACK);
    // The steps below belong to the opening rule. Under another rule the turn is settled already.
    if (!GOBANG_TERMS[gobangRuleOf(this.exam?.aiGameData?.gr)].opening) return;
    if (step === 1) stones.startPlay(WHITE);
    if (step < COUNT_STEP) stones.showMatchKuang(step);
    else stones.hideMatchKuang();
    // A count above 0, read from the bh of a resumed record, skips the dialog.
    if (step === COUNT_STEP && this.hitCount <= 0) this.askCount();
    if (step > CANDIDATES_STEP) stones.hidePoints();
    if (step !== CANDIDATES_STEP) return;
    uicenter.createWaitBox(`请打${this.hitCount}子`);
    // Step 4 is even, so Black's turn has been started above already; this goes on to ask the
    // board for hitCount candidates.
    if (this.hitCount > 0) this.collectPoints();
  }

  private askCount(): void {
    const callFun = (count: number) => {
      // Stored before collectPoints, which passes hitCount to the board.
      this.hitCount = count;
      this.exam?.reqHitCount(count);
      this.collectPoints();
    };
    uicenter.show('GoBangHitCount', UILayer.dialog, { data: { callFun, insists: true }, group });
  }

  private collectPoints(): void {
    this.stones.startPlay(BLACK);
    this.stones.setHitPoints(this.hitCount);
  }

  private play(cmd: string): boolean {
    const { exam } = this;
    if (!exam?.aiGameData) exam?.reqExamMove(cmd);
    else if (!exam.reqExamAiMove(cmd, this.currentStep + 1)) return false;
    // Reached only when the move was not refused, so a refused one does not lock the screen.
    uicenter.lock(true);
    return true;
  }

  private choose({ finish }: DCGoBangExamQuestion, op: string): void {
    // Once the question is finished the choice stays as submitted, because a new object here would
    // also drop the known answer.
    if (!finish) this.theorySelect = { op };
  }

  /**
   * One button serves three cases: it goes on from a finished question, submits a chosen option,
   * or asks for a choice when there is none.
   */
  private onTheoryButton({ finish }: DCGoBangExamQuestion): void {
    const { op } = this.theorySelect;
    if (finish) {
      this.moveOn();
    } else if (op) {
      uicenter.lock(true);
      this.exam?.reqTheorySubmit(op);
    } else {
      uicenter.createWaitBox('请选择');
    }
  }

  private header() {
    const { exam } = this;
    const item = exam?.aiGameData ?? exam?.data;
    // num counts from 0, so num 0 with a total of 7 reads 1/7. Until an item is there, the title
    // is empty.
    const title = exam && item ? `五子棋考核第${exam.num + 1}/${exam.total}题` : '';
    return <ExamHeader title={title} score={item?.score ?? 0} countdown={exam?.countdown} />;
  }

  private theory(question: DCGoBangExamQuestion) {
    const { op: choice, answer } = this.theorySelect;
    const button = (
      <Button name="btn_theory" onTap={() => this.onTheoryButton(question)}>
        {question.finish ? '下一题' : '提交'}
      </Button>
    );
    return (
      <Page tone="teal" header={this.header()} footer={button} bodyClass={css.theory}>
        <Card name="label_question" class={css.question}>
          {question.questionName}
        </Card>
        <GobangBoard board={this.stones} class={css.diagram} skinStyle={SKIN} />
        {optionsOf(question.op).map((option) => (
          <GameSelectItem
            key={option.op}
            option={option}
            choice={choice}
            answer={answer}
            onTap={() => this.choose(question, option.op)}
          />
        ))}
      </Page>
    );
  }

  render() {
    const { exam, stones } = this;
    // The AI game takes precedence, so question data held beside it cannot bring back the theory
    // page or the question line.
    const question = exam?.aiGameData ? undefined : exam?.data;
    if (question?.type === THEORY_QUESTION) return this.theory(question);
    const level = `${this.data.rank}级`;
    const top = exam?.aiGameData ? (
      <ExamSeat name="box_other" nickName="AI对战实操题" level={level} isWhite />
    ) : (
      question && <QuestionLine>{question.questionName}</QuestionLine>
    );
    const onPointerDown = ({ target }: PointerEvent) => {
      // A press outside the navigation and the movable area drops the stone choice that is waiting
      // on the board.
      if (target instanceof Element && !target.closest('nav, [data-can-move]')) stones.hideChoice();
    };
    return (
      <GameLayout
        kind={GameKind.gobang}
        skin={SKIN}
        onPointerDown={onPointerDown}
        header={this.header()}
        top={top}
        bottom={
          <ExamSeat
            name="box_self"
            nickName={DUser.nickName}
            avatar={DUser.avatar}
            level={`${level}考生`}
            isWhite={this.playColor === WHITE}
          />
        }
        boardAspect={1}
        board={<GobangBoard board={stones} skinStyle={SKIN} />}
        canMove={stones.canPlay}
        bar={<ConfirmPad board={stones} caption={stones.mode === 'hit' ? '打点' : '落子'} />}
      />
    );
  }
}
