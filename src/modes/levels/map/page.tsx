/*
 * Turns a reply into the data of one page and draws that page as a backdrop with a cell at every
 * place. `pageData` does the first part for both the scrolling and the endless map, and
 * `UIComEndgameLevelArr` the second. The level number of a cell follows from the page index and
 * the place, and it selects the cell's point and players.
 */
import { levelOfCode, wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameLevel } from '#protocol/replies/levels.ts';
import { Backdrop, PLATE_RISE } from './backdrop.tsx';
import { LevelItem } from './cell.tsx';
import css from './map.module.css';
import { type DEndgameArrInfo, type DEndgameComData, type MapScreen, PAGE_WIDTH } from './model.ts';

/**
 * Missing lists become empty ones, so the drawing code need not check for them.
 */
export function pageData(code: string, pass: number, levels: DEndgameLevel): DEndgameArrInfo {
  const nowNum = wholeLevel(levels.currentPoint);
  return { code, pass, nowNum, arrPointInfo: levels.smallPoints ?? [], playerList: levels.playerList ?? [] };
}

interface PageProps {
  map: MapScreen;
  endgameData: DEndgameArrInfo;
  sceneData: DEndgameComData;
}

/** One page of a map: its landscape and its level cells. */
export function UIComEndgameLevelArr({ map, endgameData, sceneData }: PageProps) {
  const { code, pass, nowNum, arrPointInfo, playerList } = endgameData;
  const { levelPosArr, itemRender, totalCount, bigPointBgH } = sceneData;
  return (
    <div class={css.page} style={{ height: `${bigPointBgH}px` }} data-name="item_page" data-page={pass + 1}>
      <Backdrop scene={sceneData} pass={pass} />
      {levelPosArr.map(({ left, bottom }, index) => {
        // Levels count from 1 across pages: with 10 places a page, index 3 of pass 2 is level 24.
        // Without `totalCount` the points cover the whole chapter and level 24 reads entry 23;
        // with it they cover this page only and it reads entry 3. Past the end of the list the
        // cell gets undefined.
        const passNum = pass * levelPosArr.length + index + 1;
        const middle = left + itemRender.width / 2;
        // Only the horizontal place is a percentage, as a page stretches in width but keeps its
        // height in pixels. A left of 75 and a width of 150 put the middle at 150, which is 20% of
        // 750, with 600 left to the right.
        const style = {
          left: `${(100 * middle) / PAGE_WIDTH}%`,
          bottom: `${bottom + PLATE_RISE}px`,
          '--to-left': `${middle}px`,
          '--to-right': `${PAGE_WIDTH - middle}px`,
        };
        return (
          <div key={passNum} class={css.place} style={style}>
            <LevelItem
              cell={itemRender}
              passNum={passNum}
              code={code}
              allNum={totalCount ?? arrPointInfo.length}
              pointInfo={arrPointInfo[totalCount === undefined ? passNum - 1 : index]}
              nowNum={nowNum}
              playerList={playerList.filter(({ currentPoint }) => levelOfCode(currentPoint) === passNum)}
              onOpen={(chosen) => itemRender.open(chosen, map)}
            />
          </div>
        );
      })}
    </div>
  );
}
