/*
 * Passes on what the tests print unchanged, and sends errors to the error stream.
 */
import { basename } from 'node:path';
import type { Reporter, TestCase, TestError } from '@playwright/test/reporter';

/** Prints each suite's name, its figures, and what could not be measured. */
export default class FigureReporter implements Reporter {
  private suite = '';

  onTestBegin({ location }: TestCase): void {
    const suite = basename(location.file, '.bench.ts');
    // Tests of one file follow each other here, so a heading is due only when the name changes, as
    // from `floor` to `heap`.
    if (suite !== this.suite) console.log(suite);
    this.suite = suite;
  }

  onStdOut(chunk: string | Buffer): void {
    process.stdout.write(chunk);
  }

  onTestEnd({ title, results }: TestCase): void {
    for (const { errors } of results) for (const { stack } of errors) console.error(`  ${title}: FAILED\n${stack}`);
  }

  onError({ stack, message }: TestError): void {
    console.error(stack ?? message);
  }
}
