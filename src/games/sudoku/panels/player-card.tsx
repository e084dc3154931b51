/*
 * Draws a player's sudoku card: level, score, age group and a list of win figures. The profile
 * arrives through renderStanding, while the age group is asked for separately and joins the card
 * when its answer comes. The level and score are cut out of a single rank text, and scoreText adds
 * the next threshold to the score.
 */
import { observable } from '#engine/observable.ts';
import { PlayerCardPanel } from '#halls/player-card/player-card.tsx';
import { Levels } from '#halls/player-card/standing.tsx';
import { ATHLETE_GRADES } from '#protocol/athletes.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { PlayerProfile } from '#protocol/replies/standing.ts';
import { ADULT } from '#protocol/replies/sudoku-hall.ts';
import { type AgeGroup, askAgeGroup } from '../hall/age.ts';
import { rankScores } from '../hall/tiers.ts';
import css from './panels.module.css';

const UNCERTIFIED = '未认证';
const LEVEL_NAME_LENGTH = 4;

/** The score, with the next threshold while it lies strictly between two. */
export function scoreText(score: string, thresholds = rankScores()): string {
  const value = Number(score);
  // Thresholds must ascend, as find takes the first larger one. Leaving out the first makes a
  // score below it aim at the second: with [0, 200, 500], -50 gives -50/200.
  const next = thresholds.includes(value) ? undefined : thresholds.slice(1).find((threshold) => threshold > value);
  return next === undefined ? score : `${score}/${next}`;
}

/**
 * Absent figures get a default. A missing athlete level becomes index -1, which finds no grade and
 * so reads as uncertified.
 */
function detailsOf(profile: PlayerProfile) {
  return {
    认证等级: profile.number || UNCERTIFIED,
    运动员等级: ATHLETE_GRADES[profile.sudokuSportsmanLevel ?? -1] ?? UNCERTIFIED,
    总胜局: profile.moWinGame || 0,
    总胜率: profile.moWinRate || '0%',
    快速对局胜局: profile.ordinaryWinGame || 0,
    入座对局胜局: profile.deskWinGame || 0,
    比赛胜局: profile.competitionWinGame || 0,
    比赛胜率: profile.competitionWinRate || '0%',
    约战胜局: profile.matchWinGame || 0,
    变型胜局: profile.modeWinGame || 0,
  };
}

export class UISudokuPersonalMessage extends PlayerCardPanel {
  protected readonly kind = GameKind.sudoku;
  @observable private ageGroup: AgeGroup | undefined;

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    // Cleared so that a reopened card does not show the previous answer while the new one is
    // awaited.
    this.ageGroup = undefined;
    void askAgeGroup(this, this.playerId).then((ageGroup) => (this.ageGroup = ageGroup));
  }

  protected renderStanding(profile: PlayerProfile) {
    // As in "初窥门径(350)".
    const rank = profile.sudokuPositionRank ?? '';
    // The level name must be exactly four characters: slice(5, -1) then drops it and both
    // brackets, leaving '350'. An empty rank gives '0'.
    const score = `积分:${scoreText(rank.slice(LEVEL_NAME_LENGTH + 1, -1) || '0')}`;
    const level = { name: 'label_level', label: score, value: rank.slice(0, LEVEL_NAME_LENGTH) };
    const age = { name: 'img_adult', label: '组别', value: this.ageGroup === ADULT ? '成人' : '青少年' };
    return (
      <>
        <Levels levels={this.ageGroup === undefined ? [level] : [level, age]} />
        <dl class={css.details} data-name="box_details">
          {Object.entries(detailsOf(profile)).map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </>
    );
  }
}
