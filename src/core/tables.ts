import { loader } from '#engine/loader.ts';
import { observable } from '#engine/observable.ts';
import { Logger } from './log/log.ts';

/** Every value in the tables is a text, also the numbers. */
export interface LevelRow {
  level: string;
  score: string;
}

export interface GradeRow {
  levelName: string;
  /** Carries its own comparison sign. */
  levelScore: string;
}

export interface LevelColumns {
  left: readonly LevelRow[];
  right: readonly LevelRow[];
}

export interface ScoreRule {
  ability: LevelColumns;
  score: readonly LevelRow[];
}

export enum TableEnum {
  cfg = 'cfg',
  scoreRule = 'scoreRule',
  chessScoreRule = 'chessScoreRule',
  cchessLevel = 'cchessLevel',
  expossLevel = 'expossLevel',
  integralLevel = 'integralLevel',
  checkersScoreRule = 'checkersScoreRule',
  gobangScoreRule = 'gobangScoreRule',
  sudokuScoreRule = 'sudokuScoreRule',
}

/** The shipped tables. One is absent while it loads and after a failed load; a screen that draws it follows. */
export class CDataTableMgr {
  readonly pathRoot = 'cfg/';
  readonly supportSuffix = '.json';
  counter = 0;
  /** Failed loads count too. */
  @observable loadedCounter = 0;

  @observable readonly cfg?: unknown;
  @observable readonly scoreRule?: LevelColumns;
  @observable readonly chessScoreRule?: ScoreRule;
  @observable readonly cchessLevel?: readonly GradeRow[];
  @observable readonly expossLevel?: readonly GradeRow[];
  @observable readonly integralLevel?: readonly GradeRow[];
  @observable readonly checkersScoreRule?: ScoreRule;
  @observable readonly gobangScoreRule?: ScoreRule;
  @observable readonly sudokuScoreRule?: Pick<ScoreRule, 'score'>;

  initialize(done?: () => void): void {
    void this.loadTables(Object.values(TableEnum)).then(done);
  }

  async loadTables(names: readonly TableEnum[]): Promise<void> {
    await Promise.all(names.map((name) => this.loadTable(name)));
  }

  /** Never rejects. */
  async loadTable(name: TableEnum): Promise<void> {
    this.counter++;
    this.tableLoaded(name, await loader.json(this.pathRoot + name + this.supportSuffix).catch(() => undefined));
  }

  private tableLoaded(name: TableEnum, data: unknown): void {
    Reflect.set(this, name, data);
    this.loadedCounter++;
    Logger.debug(this, `load table:${name}`, data);
  }
}
