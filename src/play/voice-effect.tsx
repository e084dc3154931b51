/*
 * Fetches a speech address for a text and plays it, with speaking switching the loudspeaker
 * between animation and still icon. Starting a voice first stops the previous one.
 */
import { Volume1 } from 'lucide-preact';
import { audio } from '#core/sound/audio.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';

/** Reads a puzzle's title aloud; `Loudspeaker` shows it. The voice ends with the owner's showing. */
export class VoiceEffectScript extends Owner {
  @observable speaking = false;

  constructor(private readonly owner: Owner) {
    super();
  }

  async playVoice(text: string): Promise<void> {
    this.stop();
    // The hook on the owner is itself undone by release, so finished voices leave no hooks behind
    // on a long-lived owner.
    this.onRelease(this.owner.onRelease(() => this.stop()));
    const reply = await this.own(LHttpAPI.reqSpeechUrl(`${text}  `));
    if (!reply.ok || !reply.data) return;
    this.speaking = true;
    audio.playVoice(reply.data, 1, () => {
      this.speaking = false;
      this.release();
    });
  }

  private stop(): void {
    this.release();
    this.speaking = false;
    audio.stopVoice();
  }
}

export function Loudspeaker({ of: voice }: { of: VoiceEffectScript }) {
  return voice.speaking ? <Animation of={SkeAnimPath.laba} loop /> : <Volume1 size={52} aria-label="朗读" />;
}
