/*
 * Shows a chapter as one scrolling stack of pages and replaces that stack whenever new levels
 * arrive. Data from the opening or from a refresh goes through `show`, which fills in the
 * remembered players and lets `stackOf` build the pages for `PageStack`. Subclasses change the
 * steps by overriding `stackOf`, `reload` and `onPanelRelease`, while the order of a refresh stays
 * here.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { PassType } from '#protocol/kinds.ts';
import type { DEndgameLevel } from '#protocol/replies/levels.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { leaveMap, MapFrame, mapControls } from './frame.tsx';
import type { MapData } from './model.ts';
import { PageStack, type Stack, wholeChapter } from './stack.tsx';

/** The map that holds all the levels of its chapter at once. */
export class UIComEndgameLevel extends Screen<MapData> {
  /**
   * Replace it, never alter it in place: `PageStack` scrolls to `focus` when it gets a new object.
   */
  @observable protected stack: Stack = { pages: [], focus: 0 };
  private playerList: DEndgameLevel['playerList'];

  override onLoadCompleted({ endGameLevel }: MapData): void {
    // Cleared before `show`, which would otherwise carry over the players of an earlier load.
    this.playerList = undefined;
    this.show(endGameLevel);
    this.listen(Dispatcher, UI_EVENT.REFRESH_COM_ENDGAME_LEVEL, this.refresh);
  }

  override onBackPress(): void {
    void leaveMap(this);
  }

  protected show(levels: DEndgameLevel): void {
    // A reply without a player list keeps the last one known, while an empty list does replace it.
    this.playerList = levels.playerList ?? this.playerList;
    this.stack = this.stackOf({ ...levels, playerList: this.playerList });
  }

  protected stackOf(levels: DEndgameLevel): Stack {
    return wholeChapter(this.data.typeData.bigPointCode, levels, this.data.sceneData);
  }

  /**
   * Gives undefined for a failed reply, which callers take as a sign to leave the map as it
   * stands.
   */
  protected async request(passType: PassType, page?: number, size?: number): Promise<DEndgameLevel | undefined> {
    const { typeData, sceneData } = this.data;
    const request = LHttpAPI.reqCheckPointSamllList(typeData.bigPointCode, sceneData.type, passType, page, size);
    const reply = await this.own(telling(request));
    return reply.ok ? reply.data : undefined;
  }

  protected reload(): Promise<DEndgameLevel | undefined> {
    return this.request(PassType.NORMAL);
  }

  /**
   * Has no body here, so a release near an end does nothing unless a subclass defines it.
   */
  protected onPanelRelease?(end: 1 | -1): unknown;

  private async refresh(): Promise<void> {
    const levels = await this.reload();
    // A failed request ends the refresh before anything changes: the old stack stays, and so does
    // the screen named by `closeSceneName`.
    if (!levels) return;
    const { closeSceneName } = this.data.sceneData;
    if (closeSceneName) uicenter.removeUI(closeSceneName);
    this.show(levels);
  }

  render() {
    return (
      <MapFrame {...mapControls(this)} showsLife={false}>
        <PageStack
          map={this}
          stack={this.stack}
          sceneData={this.data.sceneData}
          onRelease={(end) => this.onPanelRelease?.(end)}
        />
      </MapFrame>
    );
  }
}
