/*
 * Draws the part of a card below its head. `Levels` lists named levels, and `Standing` puts two of
 * them above a table of wins and win rates with one row for each entry of `CLASSES`. Both only
 * draw what they are given and keep no state.
 */
import type { WinFigures } from '#protocol/replies/standing.ts';
import css from './player-card.module.css';

/**
 * `key` is the front half of two field names in the figures: 'total' reads `totalWinGame` and
 * `totalWinRate`. `as const` keeps the keys literal, so the compiler can check the joined names.
 */
const CLASSES = [
  { key: 'total', label: '全部对局', wins: 'label_success_data', rate: 'label_rate_data' },
  { key: 'test', label: '棋力测评', wins: 'label_match_success', rate: 'label_match_rate_data' },
  { key: 'competition', label: '比赛对局', wins: 'label_race_data', rate: 'label_race_rate_data' },
] as const;

/** The band of levels under the card's head. */
export function Levels({ levels }: { levels: readonly { name: string; label: string; value?: string }[] }) {
  // A level without a value keeps its label and leaves the cell beside it empty.
  return (
    <dl class={css.levels}>
      {levels.map(({ name, label, value }) => (
        <div key={name}>
          <dt>{label}</dt>
          <dd data-name={name}>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

/** The card's body in the games with two ladders. */
export function Standing({ ability, points, figures }: { ability?: string; points?: string; figures: WinFigures }) {
  return (
    <>
      <Levels
        levels={[
          { name: 'label_current_level', label: '棋力等级', value: ability },
          { name: 'label_highest_level', label: '积分等级', value: points },
        ]}
      />
      <table class={css.figures}>
        <thead>
          <tr>
            <th>战绩</th>
            <th>胜局</th>
            <th>胜率</th>
          </tr>
        </thead>
        <tbody>
          {CLASSES.map(({ key, label, wins, rate }) => (
            <tr key={key}>
              <th scope="row">{label}</th>
              <td data-name={wins}>{figures[`${key}WinGame`]}</td>
              <td data-name={rate}>{figures[`${key}WinRate`]}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </>
  );
}
