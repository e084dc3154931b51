/*
 * Tests the database against real files in temporary folders, as locks, full disks and leftover
 * logs do not show in memory. The first test runs one scenario for several causes of failure: a
 * good write, a failing one, then a reopened file that must hold just the good one. The others
 * cover waiting for a lock, closing, and what a host is told when the file cannot be used.
 */
import { copyFileSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import Database from 'libsql';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Db, troubleOf } from './db.ts';

function newFile(): string {
  const folder = mkdtempSync(join(tmpdir(), 'db-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return join(folder, 'pinglan.db');
}

/** Why a write fails. */
const CAUSES: Record<string, (db: Db, other: Database.Database) => unknown> = {
  'the disk is full': (db) => db.schema('PRAGMA max_page_count = 1'),
  'the transaction cannot be committed': (db) =>
    db.schema(`PRAGMA foreign_keys = ON;
      CREATE TABLE settled (id INTEGER PRIMARY KEY);
      CREATE TABLE owed (id INTEGER REFERENCES settled DEFERRABLE INITIALLY DEFERRED);
      CREATE TRIGGER owe AFTER INSERT ON settings WHEN new.name = 'during' BEGIN INSERT INTO owed VALUES (1); END`),
  'another program holds the file'(db, other) {
    // Otherwise the write would wait a full minute for the lock before it failed.
    db.schema('PRAGMA busy_timeout = 0');
    other.exec('BEGIN IMMEDIATE');
  },
};

test.each(Object.entries(CAUSES))(
  'when %s, nobody hears of what was not stored, and the server begins anew',
  async (_, cause) => {
    const file = newFile();
    const [onFailure, tell] = [vi.fn(), vi.fn()];
    const db = new Db(file, onFailure);
    db.transaction(() => {
      db.afterwards(tell);
      expect(tell).not.toHaveBeenCalled();
      db.setSetting('before', 1);
    });
    expect(tell).toHaveBeenCalledOnce();
    const other = new Database(file);
    cause(db, other);
    const write = () => {
      // The inner transaction succeeds and hands `tell` to the outer one, whose failure must then
      // silence it.
      db.transaction(() => db.afterwards(tell));
      // Long enough to need new pages, which a file at its page limit cannot get.
      db.setSetting('during', 'x'.repeat(50_000));
    };
    expect(() => db.transaction(write)).toThrow(/disk is full|FOREIGN KEY|is locked/);
    // The first failure is kept and thrown again, whatever has become of its cause.
    expect(() => db.setSetting('after', 2)).toThrow();
    expect(tell).toHaveBeenCalledOnce();
    // `onFailure` is put off with `setImmediate`, so it has not run yet when the write throws.
    await vi.waitFor(() => expect(onFailure).toHaveBeenCalledOnce());
    // Both must close before the file is opened again: one holds the claim, the other may still
    // hold the write lock.
    db.close();
    other.close();
    const again = new Db(file);
    expect(['before', 'during', 'after'].map((name) => again.setting(name))).toEqual([1, undefined, undefined]);
    again.close();
  },
);

test('a write waits while another program holds the file', async () => {
  const file = newFile();
  const db = new Db(file);
  // A thread of its own, because the waiting write blocks this one and a timer here would never
  // fire. It holds the lock for 1200 ms, longer than the 1000 ms allowed at the start, so the
  // longer patience must be in force.
  const held = new Worker(
    `const { parentPort, workerData } = require('node:worker_threads');
    const other = new (require('libsql'))(workerData);
    other.exec('BEGIN IMMEDIATE');
    parentPort.postMessage('held');
    setTimeout(() => other.exec('ROLLBACK'), 1200);`,
    { eval: true, workerData: file },
  );
  await new Promise((resolve) => held.once('message', resolve));
  db.setSetting('now', 1);
  expect(db.setting('now')).toBe(1);
  await held.terminate();
  db.close();
});

test('a stopped server leaves one whole file', () => {
  const [file, copied] = [newFile(), newFile()];
  const db = new Db(file);
  db.setSetting('kept', 1);
  db.close();
  // Only the main file is copied, so the value is found only if closing moved it there from the
  // write-ahead log.
  copyFileSync(file, copied);
  const copy = new Db(copied);
  expect(copy.setting('kept')).toBe(1);
  copy.close();
});

/**
 * Closes a file that did open, so that the check itself leaves no claim behind.
 */
function troubleWith(file: string): string | undefined {
  try {
    new Db(file).close();
    return undefined;
  } catch (error) {
    return troubleOf(error);
  }
}

test('a second server on the same file is turned away until the first has closed', () => {
  const file = newFile();
  const first = new Db(file);
  expect(troubleWith(file)).toMatch('another program uses it');
  first.close();
  expect(troubleWith(file)).toBeUndefined();
});

test('a host is told of a damaged file, and of a folder that is none', () => {
  const file = newFile();
  writeFileSync(file, 'x'.repeat(9000));
  expect(troubleWith(file)).toMatch('it is damaged');
  // Here the damaged file stands where the folder should be, so nothing can be opened beneath it.
  expect(troubleWith(join(file, 'pinglan.db'))).toMatch('see that DATA_DIR is a folder');
});
