import Database from 'libsql';

export type SqlValue = string | number | boolean | Buffer | null | undefined;

/** How long it takes at the start or the end to find that another program holds the file. */
const BUSY_MS = 1000;
/** In between it waits for that program. Everything stands still meanwhile, as if the machine slept, and nothing is lost. */
const PATIENCE_MS = 60_000;

interface Transaction {
  /** What to undo outside the database should it fail. */
  undo: (() => void)[];
  afterwards: (() => void)[];
}

/** The server's SQLite file. Values always go in as `?` arguments, never into the text of a statement. */
export class Db {
  private readonly sqlite: Database.Database;
  private readonly claim: Database.Database | undefined;
  private readonly statements = new Map<string, Database.Statement>();
  /** The open transactions, the outermost first. */
  private readonly open: Transaction[] = [];
  private failure: unknown;

  /**
   * Once the file could not be written, whoever changed his memory first is ahead of it. So nothing more is stored, and
   * `onFailure` has the server begin anew from the file.
   */
  constructor(
    file: string,
    private readonly onFailure: (error: unknown) => void = () => {},
  ) {
    this.sqlite = new Database(file, { timeout: BUSY_MS });
    // Two servers would each overwrite what the other remembers. The system ends this claim even if its server crashes.
    if (file !== ':memory:') this.claim = new Database(`${file}.lock`);
    try {
      this.claim?.exec('BEGIN EXCLUSIVE');
      // It ends with a write, as a full disk shows itself no sooner.
      this.schema(`
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;
        CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);
        INSERT OR REPLACE INTO settings VALUES ('writable', 'true');
        PRAGMA busy_timeout = ${PATIENCE_MS};
      `);
    } catch (error) {
      this.sqlite.close();
      this.claim?.close();
      throw error;
    }
  }

  /** Runs `CREATE TABLE IF NOT EXISTS` statements. */
  schema(sql: string): void {
    this.sqlite.exec(sql);
  }

  all<Row>(sql: string, ...args: SqlValue[]): Row[] {
    // The one place where rows get their type: the caller's statement decides it.
    return this.prepare(sql).all(args.map(bind)) as Row[];
  }

  get<Row>(sql: string, ...args: SqlValue[]): Row | undefined {
    return this.all<Row>(sql, ...args)[0];
  }

  /** The first column of the first row as a number, 0 without one: for counts and sums. */
  count(sql: string, ...args: SqlValue[]): number {
    return Number(Object.values(this.get<object>(sql, ...args) ?? {})[0] ?? 0);
  }

  run(sql: string, ...args: SqlValue[]): { changes: number; id: number } {
    // A statement that met a locked file itself would stay open, and keep every later transaction from ending.
    if (this.open.length === 0) return this.transaction(() => this.run(sql, ...args));
    const { changes, lastInsertRowid } = this.prepare(sql).run(args.map(bind));
    return { changes, id: Number(lastInsertRowid) };
  }

  /** All or nothing. `work` must be synchronous; transactions may nest. */
  transaction<T>(work: () => T): T {
    if (this.hasFailed) throw this.failure;
    const outer = this.open.at(-1);
    const own: Transaction = { undo: [], afterwards: [] };
    let result: T;
    try {
      this.sqlite.exec(outer ? 'SAVEPOINT work' : 'BEGIN IMMEDIATE');
      this.open.push(own);
      result = work();
      this.sqlite.exec(outer ? 'RELEASE work' : 'COMMIT');
    } catch (error) {
      // A full disk may have rolled everything back already.
      if (this.sqlite.inTransaction) this.sqlite.exec(outer ? 'ROLLBACK TO work; RELEASE work' : 'ROLLBACK');
      for (const step of own.undo) step();
      if (error instanceof Database.SqliteError) this.fail(error);
      throw error;
    } finally {
      if (this.open.at(-1) === own) this.open.pop();
    }
    outer?.undo.push(...own.undo);
    for (const step of own.afterwards) this.afterwards(step);
    return result;
  }

  onRollback(step: () => void): void {
    this.open.at(-1)?.undo.push(step);
  }

  /** Runs `step` once everything is stored, which is at once outside of a transaction. */
  afterwards(step: () => void): void {
    const own = this.open.at(-1);
    if (own) own.afterwards.push(step);
    else step();
  }

  /** A single stored JSON value, such as a switch or the current announcement. */
  setting<T>(name: string): T | undefined {
    const row = this.get<{ value: string }>('SELECT value FROM settings WHERE name = ?', name);
    return row && JSON.parse(row.value);
  }

  setSetting(name: string, value: unknown): void {
    this.run('INSERT OR REPLACE INTO settings VALUES (?, ?)', name, JSON.stringify(value ?? null));
  }

  /** Runs `fill` once in the life of the file. */
  seed(name: string, fill: () => void): void {
    if (this.setting(`seeded:${name}`)) return;
    this.transaction(() => {
      this.setSetting(`seeded:${name}`, true);
      fill();
    });
  }

  /** A table of JSON records, for subjects that need no queries of their own. */
  collection<T>(name: string): Collection<T> {
    return new Collection(this, name);
  }

  close(): void {
    // With prepared statements the driver leaves it undone, and a copy of the one file would lack the latest.
    if (!this.hasFailed) this.sqlite.exec(`PRAGMA busy_timeout = ${BUSY_MS}; PRAGMA wal_checkpoint(TRUNCATE)`);
    this.sqlite.close();
    this.claim?.exec('ROLLBACK');
    this.claim?.close();
  }

  get hasFailed(): boolean {
    return this.failure !== undefined;
  }

  /** The disk or another program is the cause, and no fault of ours. */
  get isBlocked(): boolean {
    return this.failure instanceof Database.SqliteError && this.failure.code in TROUBLES;
  }

  private fail(error: unknown): void {
    if (!this.hasFailed) setImmediate(this.onFailure, error);
    this.failure = error;
  }

  private prepare(sql: string): Database.Statement {
    const statement = this.statements.get(sql) ?? this.sqlite.prepare(sql);
    this.statements.set(sql, statement);
    return statement;
  }
}

/** Records by key, in the order they were first put. What it hands out are copies: `put` a record to change it. */
export class Collection<T> {
  constructor(
    private readonly db: Db,
    private readonly table: string,
  ) {
    db.schema(`CREATE TABLE IF NOT EXISTS ${table} (key TEXT PRIMARY KEY, record TEXT NOT NULL)`);
  }

  get(key: string | number): T | undefined {
    return this.select('WHERE key = ?', String(key))[0];
  }

  all(): T[] {
    return this.select('');
  }

  /** The records whose top-level `field` equals `value`. */
  where<Field extends keyof T & string>(field: Field, value: T[Field] & SqlValue): T[] {
    return this.select('WHERE json_extract(record, ?) = ?', `$.${field}`, value);
  }

  put(key: string | number, record: T): T {
    const sql = `INSERT INTO ${this.table} VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET record = excluded.record`;
    this.db.run(sql, String(key), JSON.stringify(record));
    return record;
  }

  /** Stores a new record under the next number, which is never given out twice. */
  add(make: (id: number) => T): T {
    const id = (this.db.setting<number>(`lastId:${this.table}`) ?? 0) + 1;
    this.db.setSetting(`lastId:${this.table}`, id);
    return this.put(id, make(id));
  }

  remove(key: string | number): boolean {
    return this.db.run(`DELETE FROM ${this.table} WHERE key = ?`, String(key)).changes > 0;
  }

  removeWhere<Field extends keyof T & string>(field: Field, value: T[Field] & SqlValue): void {
    this.db.run(`DELETE FROM ${this.table} WHERE json_extract(record, ?) = ?`, `$.${field}`, value);
  }

  private select(condition: string, ...args: SqlValue[]): T[] {
    const rows = this.db.all<{ record: string }>(
      `SELECT record FROM ${this.table} ${condition} ORDER BY rowid`,
      ...args,
    );
    return rows.map((row) => JSON.parse(row.record));
  }
}

const FULL = 'the disk is full. Make room';
const DAMAGED = 'it is damaged. Move everything out of its folder, then put a copy there or start afresh';
const TROUBLES: Record<string, string> = {
  SQLITE_BUSY: 'another program uses it. Stop that one; a second server needs a folder of its own, DATA_DIR=…',
  SQLITE_FULL: FULL,
  ENOSPC: FULL,
  SQLITE_NOTADB: DAMAGED,
  SQLITE_CORRUPT: DAMAGED,
};

/** Of the driver, which gives none when it cannot even open the file, and of the folder. */
const FILE_CODES = /^(|SQLITE_.*|EEXIST|ENOTDIR|EACCES|EPERM|EROFS|ENOSPC)$/;

/** Why the file cannot be used, for whoever runs the server; nothing if the error has another cause. */
export function troubleOf(error: unknown): string | undefined {
  if (!(error instanceof Error && 'code' in error && FILE_CODES.test(String(error.code)))) return undefined;
  return (
    TROUBLES[String(error.code)] ?? `see that DATA_DIR is a folder that this server may write to (${error.message})`
  );
}

/** The driver takes no booleans, and would store a whole number as a real one. */
function bind(value: SqlValue): string | number | bigint | Buffer | null {
  if (typeof value === 'boolean') return value ? 1n : 0n;
  if (typeof value === 'number' && Number.isSafeInteger(value)) return BigInt(value);
  return value ?? null;
}
