import { watch } from '#engine/observable.ts';
import { type Channel, sound } from '#engine/sound.ts';
import type { Score } from '#engine/synth.ts';
import { switches } from '../storage/switches.ts';
import { Sounds } from './sounds.ts';

/** One of `Sounds`, or the address of an audio file. */
export type SoundSource = Score | string;

export enum BgmType {
  hall = 0,
  go = 1,
  cchess = 2,
  chess = 3,
  checkers = 4,
  gobang = 5,
  sudoku = 6,
  /** Whatever plays goes on playing. */
  ignore = 7,
  no = 8,
}

const TRACKS = {
  [BgmType.hall]: Sounds.bgm.Hall,
  [BgmType.go]: Sounds.bgm.Go,
  [BgmType.cchess]: Sounds.bgm.CChess,
  [BgmType.chess]: Sounds.bgm.Chess,
  [BgmType.checkers]: Sounds.bgm.Checkers,
  [BgmType.gobang]: Sounds.bgm.Gobang,
  [BgmType.sudoku]: Sounds.bgm.Sudoku,
};

/** One looping track and three pools of effects, each kind silenced by its switch. */
export class Audio {
  private soundBgm: Channel | undefined;
  private urlBgm: SoundSource = '';
  private readonly soundPiece = new Set<Channel>();
  private readonly soundTip = new Set<Channel>();
  private readonly soundTeach = new Set<Channel>();

  constructor() {
    watch(
      () => [switches.sound.bgm, switches.sound.piece, switches.sound.tip],
      () => this.resetPlay(),
    );
  }

  /** The music that a screen asks for. */
  playBgmType(type: BgmType): void {
    if (type === BgmType.no) this.stopBgm();
    else if (type !== BgmType.ignore) this.playBgm(TRACKS[type]);
  }

  /** With the music switch off the track runs silently, ready to be heard. */
  playBgm(track: SoundSource): void {
    if (track === this.urlBgm) return;
    this.stopBgm();
    this.soundBgm = sound.play(track, Number.POSITIVE_INFINITY);
    if (!this.soundBgm) return;
    this.urlBgm = track;
    this.soundBgm.volume = Number(switches.sound.bgm);
  }

  stopBgm(): void {
    this.soundBgm?.stop();
    this.soundBgm = undefined;
    this.urlBgm = '';
  }

  playPiece(source: SoundSource, loops = 1): void {
    if (switches.sound.piece) this.callEffect(source, loops, this.soundPiece);
  }

  playTip(source: SoundSource, loops = 1): void {
    if (switches.sound.tip) this.callEffect(source, loops, this.soundTip);
  }

  playTeach(source: SoundSource, loops = 1): void {
    if (switches.sound.teach) this.callEffect(source, loops, this.soundTeach);
  }

  /** The player asked to hear this, so it plays whatever the switches say. */
  playVoice(source: SoundSource, loops = 1, onEnd?: () => void): void {
    this.callEffect(source, loops, this.soundTip, onEnd);
  }

  /** Cuts running prompts too. */
  stopVoice(): void {
    for (const channel of this.soundTip) channel.stop();
    this.soundTip.clear();
  }

  private resetPlay(): void {
    const { bgm, piece, tip } = switches.sound;
    if (this.soundBgm) this.soundBgm.volume = Number(bgm);
    for (const channel of this.soundPiece) channel.volume = Number(piece);
    for (const channel of this.soundTip) channel.volume = Number(tip);
  }

  private callEffect(source: SoundSource, loops: number, pool: Set<Channel>, onEnd?: () => void): void {
    const channel = sound.play(source, loops, () => {
      if (channel) pool.delete(channel);
      onEnd?.();
    });
    if (channel) pool.add(channel);
    else onEnd?.();
  }
}

export const audio = new Audio();
