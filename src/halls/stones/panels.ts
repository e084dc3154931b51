/*
 * Fits the general hall panels to go and gobang. The data with which a panel is opened is the game
 * kind itself, and a `kind` getter turns a missing one into go. What differs between the two games
 * is then looked up by that kind, such as the record reader or the ranking tabs.
 */
import { GameKind } from '#protocol/kinds.ts';
import { BgmType } from '#ui/layers.ts';
import { BackpackPanel } from '../backpack/backpack.tsx';
import { MessagesPanel } from '../messages/messages.tsx';
import { lastPlace } from '../ranking/own-place.ts';
import { LADDER_TABS, RankingPanel } from '../ranking/ranking.tsx';
import { RecordsPanel } from '../records/records.tsx';
import { RoomKeypad } from '../rooms/keypad.tsx';
import { RoomCreated } from '../rooms/room-created.tsx';
import { STONE_RECORDS } from './records.ts';

// The screens that the halls of go and gobang share. They never ask for gobang's music.

/** Without a kind they are go's. */
export type StoneKindData = GameKind.go | GameKind.gobang | undefined;

export class UIGoJoinRoom extends RoomKeypad<StoneKindData> {
  protected get kind() {
    return this.data ?? GameKind.go;
  }

  override bgmType(): BgmType {
    return BgmType.go;
  }
}

export class UICreateRoomSuccess extends RoomCreated {
  protected override readonly shareTitle = '【枰澜平台】我在枰澜邀请你来对局，不要让我等太久';
  protected override readonly setupScreens = ['GoCreateRoom', 'GoBangCreateRoom'] as const;
}

export class UIChessManual extends RecordsPanel<StoneKindData> {
  protected get kind() {
    return this.data ?? GameKind.go;
  }

  /**
   * STONE_RECORDS has an entry for both kinds that the data type admits, so this lookup finds a
   * reader in either case. A further kind needs an entry there first.
   */
  protected get reader() {
    return STONE_RECORDS[this.kind];
  }

  override bgmType(): BgmType {
    return BgmType.go;
  }
}

export class UIPackage extends BackpackPanel<StoneKindData> {
  protected get kind() {
    return this.data ?? GameKind.go;
  }

  override bgmType(): BgmType {
    return BgmType.go;
  }
}

export class UIRank extends RankingPanel<StoneKindData> {
  /**
   * The test in this folder expects place 5 from the first reply to stay on show after a friends'
   * reply that has no place.
   */
  protected readonly readOwnPlace = lastPlace;
  protected override readonly showsScore = false;

  protected get kind() {
    return this.data ?? GameKind.go;
  }

  /** Go has no points ladder. */
  protected override get shownTabs() {
    // Go keeps just the first ladder tab, as a list of one. Gobang shows the base panel's tabs
    // unchanged.
    return this.kind === GameKind.go ? [LADDER_TABS[0]] : this.tabs;
  }

  override bgmType(): BgmType {
    return BgmType.ignore;
  }
}

export class UIGoMessage extends MessagesPanel<StoneKindData> {
  protected get kind() {
    return this.data ?? GameKind.go;
  }

  override bgmType(): BgmType {
    return BgmType.go;
  }
}
