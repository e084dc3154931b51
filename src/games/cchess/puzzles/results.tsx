/*
 * Draws the two results of an endgame level: a plain one, and one with the final position and a
 * share button. Both take the shared challenge and lead back to the chapter's map. The second
 * builds on the first and needs more data, namely the record for the picture and the names for the
 * shared text.
 */
import { DNetCfg } from '#core/config/config.ts';
import { DUser } from '#core/user.ts';
import { LevelResult, type LevelResultData, TimeAndRank } from '#modes/levels/result.tsx';
import { ResultCard } from '#play/dialogs/result.tsx';
import { ServerColor } from '#protocol/game.ts';
import { levelCode } from '#protocol/level-code.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UICChessBoard } from '../board/play-board.ts';
import { LineBoard } from '../game/line-board.tsx';
import { cchessNotation } from '../line.ts';
import { challenge, kind, showMap } from './challenge.ts';
import css from './results.module.css';

/**
 * Generic so that a subclass can ask for more data while the way back still relies on the common
 * fields.
 */
export class UICChessEndgameOver<Data extends LevelResultData = LevelResultData> extends LevelResult<Data> {
  protected readonly challenge = challenge;

  /**
   * Opens the map of the chapter that the level belongs to.
   */
  protected override prepareReturn(): void {
    showMap(this.data.bigPointCode);
  }
}

export interface SharedResultData extends LevelResultData {
  pgn: string;
  smallPointTitle: string;
  levelNum: number;
  levelName: string;
  bigName: string;
}

/** The result with its final position and a share button. */
export class UIEndgameOver extends UICChessEndgameOver<SharedResultData> {
  private readonly board = new UICChessBoard();

  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  private onShareClick(): void {
    const { bigPointCode, levelNum, isWin, bigName, levelName } = this.data;
    // The link's code joins the chapter with levelNum, not with smallPointCode: A and 3 give A3.
    // The outcome is 1 for a win and 2 for a loss, and the title changes with it.
    const data = {
      url: DNetCfg.get_Url_Share_EndGame(levelCode(bigPointCode, levelNum), DUser.playerId, kind, isWin ? 1 : 2),
      title: isWin ? '【枰澜平台】这关都过了，我也太厉害了吧' : '【枰澜平台】我竟然过不了这关残局',
      desc: `${bigName}-${levelName}`,
    };
    uicenter.show('ShareBottom', UILayer.guideMask, { data });
  }

  override render() {
    const { pgn, isWin, smallPointTitle, smallPointCode } = this.data;
    // A picture only: red is at the bottom and every move is refused. The line is read from the
    // record again on each render.
    const view = { line: cchessNotation.read(pgn, {}), bottom: ServerColor.White, canMove: false, play: () => false };
    // Comes after the usual buttons; its words boast after a win and ask friends for help after a
    // loss.
    const share = { name: 'btn_share', text: isWin ? '炫耀一下' : '求助好友', onTap: () => this.onShareClick() };
    return (
      <ResultCard
        picture={
          <div class={css.ending} data-name="img_board">
            <h2>{isWin ? '闯关成功' : '闯关失败'}</h2>
            <LineBoard board={this.board} view={view} />
          </div>
        }
        title={`${smallPointTitle} 第${smallPointCode}关`}
        message={TimeAndRank(this.data)}
        score={undefined}
        buttons={[...this.buttons(true), share]}
      />
    );
  }
}
