import { calculate } from '#net/analytics/analytics.ts';
import { BoardPlay, type TapEvent } from '#net/analytics/analytics-events.ts';
import type { RoomRule } from '#play/model/room.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import type { ComputerGame } from '../frame/computer-game.ts';
import { recordMatching } from '../frame/match.ts';
import { HallPanel } from '../hall-panel.ts';
import { ChoicePage } from './choice-page.tsx';

const STRENGTHS = [
  { strength: 'junior', name: 'btn_primary', mark: '初', label: '初级', hint: '初学乍练，轻松上手' },
  { strength: 'middle', name: 'btn_middle', mark: '中', label: '中级', hint: '攻守有度，旗鼓相当' },
  { strength: 'high', name: 'btn_high', mark: '高', label: '高级', hint: '深谋远虑，步步为营' },
] as const;

type Strength = (typeof STRENGTHS)[number]['strength'];

export interface LevelTable {
  game: ComputerGame;
  /** The game's own number for each strength. */
  levels: Record<Strength, number>;
  /** By level: the names that the game screen uses too. */
  levelNames?: Readonly<Record<number, string>>;
  event(strength: Strength): TapEvent;
  newGame(level: number): RoomRule;
  /** A new game closes this screen; a resumed one always leaves it beneath. */
  closesForNewGame: boolean;
}

/** The three strengths of the computer. Choosing that of the saved game resumes it. */
export abstract class LevelChoice extends HallPanel {
  protected abstract readonly table: LevelTable;

  protected get kind(): PlayableKind {
    return this.table.game.kind;
  }

  private start(strength: Strength): void {
    const { game, levels, event, newGame, closesForNewGame } = this.table;
    recordMatching(BoardPlay.computer);
    calculate.sendEvent(event(strength));
    const saved = game.saved();
    if (saved?.level === levels[strength]) game.play(saved);
    else game.play(newGame(levels[strength]), closesForNewGame && this.name ? [this.name] : []);
  }

  render() {
    const { levels, levelNames } = this.table;
    const choices = STRENGTHS.map(({ strength, label, ...look }) => ({
      ...look,
      label: levelNames?.[levels[strength]] ?? label,
      onTap: () => this.start(strength),
    }));
    return <ChoicePage kind={this.kind} title="人机" rules choices={choices} />;
  }
}
