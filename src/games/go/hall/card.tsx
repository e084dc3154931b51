/*
 * Fills the shared player card with go standing: rank, wins, recent games and the terms for moving
 * up or down. The shared panel supplies the profile, and `renderStanding` only lays it out, with a
 * stand-by value for many of the fields a profile may lack.
 */
import { PlayerCardPanel } from '#halls/player-card/player-card.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { PlayerProfile } from '#protocol/replies/standing.ts';
import { Text } from '#ui/kit/layout.tsx';
import css from './card.module.css';

/**
 * Each key names a field of `rankUpdownConfig`, and `missing` is shown when that field is empty or
 * no configuration came. The promotion rows fall back to zero wins, the demotion rows to zero
 * losses.
 */
const RULES = [
  { key: 'upTwoRank', label: '升两级', missing: '0胜' },
  { key: 'upOneRank', label: '升一级', missing: '0胜' },
  { key: 'downOneRank', label: '降一级', missing: '0负' },
  { key: 'downTwoRank', label: '降两级', missing: '0负' },
] as const;

export class UIPersonalMessage extends PlayerCardPanel {
  protected readonly kind = GameKind.go;
  protected override readonly copiesAnyId = true;

  protected renderStanding(profile: PlayerProfile) {
    // The defaults let a profile without any games draw an empty list and zeros.
    const { rankWinlostTimesLogList: recent = [], rankUpdownConfig: rule, winCount = 0, lostCount = 0 } = profile;
    // An empty rank is shown as 18K. The rank is marked as dan by its letter D, so '3D' is marked
    // and '18K' is not.
    const rank = profile.rank || '18K';
    return (
      <>
        <dl class={css.figures}>
          <div>
            <dt>棋力</dt>
            <dd data-name="label_level" data-dan={rank.includes('D')}>
              {rank}
            </dd>
          </div>
          <div>
            <dt>胜局</dt>
            <dd data-name="label_win">{profile.totalWinGame}</dd>
          </div>
          <div>
            <dt>胜率</dt>
            <dd data-name="label_rate">{profile.totalWinRate}</dd>
          </div>
        </dl>
        <Text name="label_recent" bold>
          {`近${recent.length}场(升降级总计${rule?.round ?? 0}场) ${winCount}胜 ${lostCount}负`}
        </Text>
        <ol class={css.recent} data-name="list_status">
          {recent.map(({ type }, index) => (
            <li key={index} data-won={type === 1}>
              {type === 1 ? '胜' : '负'}
            </li>
          ))}
        </ol>
        <dl class={css.rules}>
          {RULES.map(({ key, label, missing }) => (
            <div key={key}>
              <dt>{label}</dt>
              <dd>{rule?.[key] || missing}</dd>
            </div>
          ))}
        </dl>
      </>
    );
  }
}
