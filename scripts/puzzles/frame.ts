import { type Random, seededRandom, shuffled } from '#rules/opponent.ts';
import { type Row, type Table, writeRow } from '#server/puzzles/table.ts';

/** How many puzzles of each kind, from easy to hard. A kind is a recipe's own word. */
export type Mix = Readonly<Record<string, number>>;

export interface Find extends Omit<Row, 'title'> {
  readonly kind: string;
  /** Orders the finds of one kind. */
  readonly difficulty: number;
  /** Equal for puzzles that a player would take for the same one, mirrored or not. */
  readonly identity: string;
  /** The names that suit it, separated by blanks, and what it asks for. Together they make its title. */
  readonly names: string;
  readonly task: string;
}

export type IsWanted = (kind: string) => boolean;

export interface Recipe {
  readonly chapters: Readonly<Record<string, Mix>>;
  /** The easy, the middle and the hard daily puzzles. */
  readonly daily: readonly [Mix, Mix, Mix];
  /** Plays one game and takes at most one puzzle from it, so that no two are stages of the same attack. */
  search(random: Random, isWanted: IsWanted): Find | undefined;
  diagram(row: Row): string;
}

export const numeral = (count: number): string => '零一两三四五六七八九十'.charAt(count);

function total(mixes: readonly Mix[], kind: string): number {
  return mixes.reduce((sum, mix) => sum + (mix[kind] ?? 0), 0);
}

/** Plays games, each seeded with its number, until every mix can be filled. Yields the table after each find. */
export function* collect(recipe: Recipe): Generator<{ table: Table; progress: string }> {
  const mixes = [...Object.values(recipe.chapters), ...recipe.daily];
  const kinds = [...new Set(mixes.flatMap(Object.keys))];
  const finds = new Map<string, Find>();
  const lacking = new Map(kinds.map((kind) => [kind, total(mixes, kind)]));
  const isWanted = (kind: string) => (lacking.get(kind) ?? 0) > 0;
  for (let game = 1; kinds.some(isWanted); game++) {
    const find = recipe.search(seededRandom(game), isWanted);
    if (!find || !isWanted(find.kind) || finds.has(find.identity)) continue;
    finds.set(find.identity, find);
    lacking.set(find.kind, (lacking.get(find.kind) ?? 0) - 1);
    const lacks = kinds.filter(isWanted).map((kind) => `${kind} ${lacking.get(kind)}`);
    yield {
      table: deal(recipe, [...finds.values()]),
      progress: `${finds.size} puzzles from ${game} games; lacking: ${lacks.join(', ') || 'none'}`,
    };
  }
}

/** The days take the finds as they came; the chapters share the rest by difficulty. */
function deal(recipe: Recipe, finds: readonly Find[]): Table {
  const left = new Set(finds);
  const take = (mix: Mix, order: readonly Find[]) =>
    Object.entries(mix).flatMap(([kind, count]) => {
      const taken = order.filter((find) => find.kind === kind && left.has(find)).slice(0, count);
      for (const find of taken) left.delete(find);
      return taken;
    });
  const write = rowWriter();

  const [easy = [], middle = [], hard = []] = recipe.daily.map((mix, seed) =>
    shuffled(take(mix, finds), seededRandom(seed)),
  );
  const daily = easy.flatMap((find, day) => [find, middle[day] ?? [], hard[day] ?? []].flat());
  const rising = finds.toSorted((a, b) => a.difficulty - b.difficulty);
  const chapters = Object.entries(recipe.chapters).map(([title, mix]) => ({
    title,
    levels: take(mix, rising).map(write),
  }));
  return { chapters, daily: daily.map(write) };
}

/** Hands out each list's names in turn. */
function rowWriter(): (find: Find) => string {
  const uses = new Map<string, number>();
  return (find) => {
    const names = find.names.split(' ');
    const used = uses.get(find.names) ?? 0;
    uses.set(find.names, used + 1);
    return writeRow({ ...find, title: `${names[used % names.length]}·${find.task}` });
  };
}
