// npm run puzzles -- GAME: searches the game's puzzles and writes its table.
// npm run puzzles -- GAME show: prints the table as diagrams.
import { readFileSync, writeFileSync } from 'node:fs';
import { readRow, type Table } from '#server/puzzles/table.ts';
import { cchessRecipe } from './cchess.ts';
import { checkersRecipe } from './checkers.ts';
import { chessRecipe } from './chess.ts';
import { collect, type Recipe } from './frame.ts';
import { goRecipe } from './go.ts';
import { captureRecipe } from './go-capture.ts';
import { gobangRecipe } from './gobang.ts';

/**
 * Each key is both the name given on the command line and the folder of the table, hence the slash
 * in `go/capture`.
 */
const RECIPES: Record<string, Recipe> = {
  cchess: cchessRecipe,
  chess: chessRecipe,
  go: goRecipe,
  'go/capture': captureRecipe,
  gobang: gobangRecipe,
  checkers: checkersRecipe,
};

/**
 * Rewrites the whole table at every step that `collect` yields, so a long search can be stopped
 * and the last table written stays.
 */
function build(recipe: Recipe, file: URL): void {
  for (const { table, progress } of collect(recipe)) {
    writeFileSync(file, `${JSON.stringify(table, null, 2)}\n`);
    console.log(progress);
  }
}

function show(recipe: Recipe, file: URL): void {
  const { chapters, daily }: Table = JSON.parse(readFileSync(file, 'utf8'));
  // The daily puzzles are shown as if they were one more chapter. Numbers start from 1 in each.
  for (const { title, levels } of [...chapters, { title: 'daily', levels: daily }]) {
    for (const [index, text] of levels.entries()) {
      console.log(`${title} ${index + 1}: ${text}\n${recipe.diagram(readRow(text)).trimEnd()}\n`);
    }
  }
}

const [game = '', action] = process.argv.slice(2);
const recipe = RECIPES[game];
if (!recipe) throw new Error(`Name a game: ${Object.keys(RECIPES).join(', ')}`);
// Any action other than `show`, a misspelt one included, starts a search and overwrites the table.
(action === 'show' ? show : build)(recipe, new URL(`../../local/server/puzzles/${game}/table.json`, import.meta.url));
