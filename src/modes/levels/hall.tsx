import type { ComponentChildren } from 'preact';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import type { PassType } from '#protocol/kinds.ts';
import { levelOfCode } from '#protocol/level-code.ts';
import type { DEndgameType } from '#protocol/replies/levels.ts';
import { type BgmType, UILayer, type uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { Challenge } from './challenge.ts';
import { type ChapterLook, ChapterPage } from './chapters.tsx';
import { reqHpData } from './life.tsx';
import { PAGE_SIZE, pageOfLevel } from './map/endless.ts';
import type { DEndgameComData, MapScreen } from './map/model.ts';

export interface ChapterTable extends ChapterLook {
  readonly passType: PassType;
  readonly music: BgmType;
  /** None for a game whose levels cost no life and never count as running. */
  readonly challenge: Challenge | undefined;
  /** The endless map asks for its levels a page at a time, the list for all at once. */
  readonly map: 'ComEndgameLoopLevel' | 'ComEndgameLevel';
  readonly mapGroup: uiCreateGroup;
  readonly scene: Omit<DEndgameComData, 'type' | 'totalCount' | 'backCallFun'>;
  /** Opens this hall anew. */
  show(chapters: readonly DEndgameType[]): void;
}

/** A game's chapters, each of which leads to one of the shared maps. It stays open beneath the map. */
export abstract class ChapterHall extends Screen<readonly DEndgameType[]> {
  protected abstract readonly table: ChapterTable;

  /** Stays at the foot of the page. */
  protected footer?(): ComponentChildren;

  override bgmType(): BgmType {
    return this.table.music;
  }

  override onLoadCompleted(): void {
    const { challenge } = this.table;
    if (!challenge) return;
    void reqHpData(challenge.kind);
    void challenge.offerRunningLevel(this);
  }

  private async onPassClick(typeData: DEndgameType): Promise<void> {
    const { kind, passType, map, mapGroup, scene } = this.table;
    const isEndless = map === 'ComEndgameLoopLevel';
    const page = isEndless ? pageOfLevel(levelOfCode(typeData.currentPoint)) : undefined;
    const request = LHttpAPI.reqCheckPointSamllList(typeData.bigPointCode, kind, passType, page, page && PAGE_SIZE);
    const reply = await this.busy(telling(request));
    if (!reply.ok || !reply.data) return;
    const sceneData = {
      ...scene,
      type: kind,
      totalCount: isEndless ? typeData.totalCount : undefined,
      backCallFun: (from: MapScreen) => this.returnFrom(from),
    };
    const data = { endGameLevel: { ...reply.data, page }, typeData, sceneData, passType };
    uicenter.show(map, UILayer.sceneTop, { data, group: mapGroup, tween: false });
  }

  /** The map owns the request: this hall may have been closed meanwhile. */
  private async returnFrom(map: MapScreen): Promise<void> {
    const { kind, passType, challenge } = this.table;
    if (challenge) void reqHpData(kind);
    const reply = await map.busy(telling(LHttpAPI.reqCheckPointList(kind, passType)));
    if (!reply.ok) return;
    this.table.show(reply.data);
    map.close();
  }

  render() {
    return (
      <ChapterPage
        look={this.table}
        chapters={this.data ?? []}
        onEnter={(chapter) => this.onPassClick(chapter)}
        footer={this.footer?.()}
      />
    );
  }
}
