/*
 * Shows go boards in several sizes and skins for viewing by eye. `nodes` turns short point lists
 * into SGF moves, and `Shown` builds a board from such a record and draws it. A board given
 * `owners` shows a territory estimate; the others show an aimed stone with the confirm pad below.
 */
import { useMemo } from 'preact/hooks';
import { ConfirmPad } from '#play/stones/confirm-pad.tsx';
import { FGoBoard } from '#rules/go/board.ts';
import { GoColor } from '#rules/go/model.ts';
import { GoBoard } from './board.tsx';
import { UIGoBoard } from './go-board.ts';

/**
 * Colours alternate from `first`: `nodes('pd dd', 1)` gives `;W[pd];B[dd]`. White begins this way
 * on the handicap board below.
 */
const nodes = (points: string, first = 0) =>
  points
    .split(' ')
    .map((point, i) => `;${'BW'.charAt((i + first) % 2)}[${point}]`)
    .join('');

const OPENING = nodes('pd dd pq dp fc cf qk nc pf pb qc kc fq cn jp po qo qn qp pn rn rm ro qm om pm ol pk qj pj');
/**
 * The opening has 30 moves, so Black is next in both branches; the first of them splits again at
 * White's reply.
 */
const testSgf = `(;SZ[19]KM[7.5]${OPENING}(;B[pi](;W[oj])(;W[oi]))(;B[oj]))`;

function Shown({ sgf, skinStyle, owners }: { sgf: string; skinStyle: string; owners?: string }) {
  // The estimate must come after the record is drawn, because showing a new position takes an
  // estimate off.
  const board = useMemo(() => {
    const shown = new UIGoBoard();
    shown.drawFromSgf(sgf);
    shown.startPlay(GoColor.BLACK);
    if (owners) shown.showInfluence(FGoBoard.stringToBoard(owners, shown.lineCnt));
    else shown.selectPos = { x: 7, y: 7 };
    return shown;
  }, [sgf, owners]);
  return (
    <div style={{ display: 'grid', gap: 24, padding: 8, background: 'var(--teal-700)', color: 'var(--card)' }}>
      <GoBoard board={board} skinStyle={skinStyle} />
      {!owners && (
        <div style={{ position: 'relative', height: 112 }}>
          <ConfirmPad board={board} />
        </div>
      )}
    </div>
  );
}

export function GoBoards() {
  // The `owners` string for this record needs one digit for each of its 81 points: 27 + 18 + 36.
  const small = `(;SZ[9]${nodes('ee ce dc eg fg ff ef fh gg dg cd be gh eh gc')})`;
  return (
    <div style={{ height: '100%', overflow: 'auto' }}>
      <Shown sgf={testSgf} skinStyle="style0" />
      {[2, 11, 12, 13, 14].map((style) => (
        <Shown key={style} sgf={small} skinStyle={`style${style}`} />
      ))}
      <Shown sgf={`(;SZ[13]HA[3]${nodes('jj kh hk kf kd fc cf ic id hc', 1)})`} skinStyle="style1" />
      <Shown
        sgf={small}
        skinStyle="style0"
        owners={`${'222222222'.repeat(3)}002222222111022222${'111102222'.repeat(4)}`}
      />
    </div>
  );
}
