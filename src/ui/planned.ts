import type { PromotionStatus } from '#protocol/replies/lobby.ts';
import type { NoticeData } from './dialogs/notice-data.ts';

// Names that are opened from somewhere but have no class: showing one does nothing.
declare module '#ui/registry.ts' {
  interface Screens {
    Notice: NoticeData;
    MineMessage: undefined;
    Mall: undefined;
    Ambitus: undefined;
    UILiveHall: undefined;
    UIPopularityRank: undefined;
    Friends: undefined;
    WalletHall: undefined;
    MallSign: undefined;
    Message: undefined;
    Setting: undefined;
    MyQRCode: undefined;
    Complain: undefined;
    AboutPingLan: undefined;
    Activity: undefined;
    UIPromotion: undefined;
    UIPromotionHall: undefined;
    UIPromotionResult: PromotionStatus;
    UIDiscount: { sceneId: number };
    HallGo: undefined;
    HallCChess: undefined;
    ChessHall: undefined;
    CheckersHall: undefined;
    GoBangHall: undefined;
    SudokuHall: undefined;
    HallCompetition: undefined;
    HallNews: undefined;
    EducationHall: undefined;
    /** Called with 0 for Alipay or 1 for WeChat Pay. */
    PayChannel: (channel: number) => void;
  }
}
