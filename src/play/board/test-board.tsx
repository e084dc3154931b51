/*
 * Shows a 19 by 19 board in the go skin over a scrim, marks points on it once loading completes,
 * and closes on the scrim's tap.
 */
import { CSkinMgr } from '#core/skins.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import { Chessboard, ChessboardBase } from './chessboard-base.tsx';

const SIZE = 600;
/**
 * Counted from 0, as in `Grid`, 9 is the middle of 19 lines, with 3 and 15 six to either side.
 */
const STAR_LINES = [3, 9, 15];

/** For checking by eye that a device draws boards straight and centred. */
export class UITestBoard extends Screen {
  private readonly board = new ChessboardBase(19, 19, SIZE);

  override onLoadCompleted() {
    for (const x of STAR_LINES) for (const y of STAR_LINES) this.board.drawPointAtXy(x, y);
  }

  render() {
    return (
      <Scrim onTap={() => this.close()}>
        <div style={{ position: 'relative', width: `${SIZE}px` }}>
          <Chessboard board={this.board} skin={CSkinMgr.getBoardStyleSkin(GameKind.go)} label="测试棋盘" />
        </div>
      </Scrim>
    );
  }
}
