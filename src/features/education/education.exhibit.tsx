/*
 * Shows sample live class cards in three statuses and a list of lessons in which a tap moves the
 * playing mark.
 */
import { useState } from 'preact/hooks';
import { ELiveViderOrderStatus } from '#protocol/replies/course-orders.ts';
import { Page } from '#ui/kit/page.tsx';
import { EducationHomeLiveItem } from './catalogue/cells.tsx';
import { VideoItem } from './player/rows.tsx';

/**
 * The status is left out here, since each card adds its own.
 */
const LIVE_CLASS = {
  courseId: 9014,
  couseName: '象棋杀法周末直播班',
  courseUrl: '/local/courses/9014/cover.svg',
  teacherUrl: '',
  teacherName: '裴远山',
  schoolName: '松风弈社',
  price: 88,
};

const { UNKNOW, REGISTRATION, NO_QUOTA } = ELiveViderOrderStatus;

export function CourseCards() {
  // Counts from zero: at 1 the first lesson has watchStatus 1, the second is playing and the third
  // has watchStatus 0. A tap on the third makes the first two watched.
  const [chosen, setChosen] = useState(1);
  return (
    <Page tone="teal" title="直播课卡片与课时">
      <div style={{ display: 'grid', gridTemplateColumns: 'repeat(2, minmax(0, 1fr))', gap: '20px' }}>
        {[UNKNOW, REGISTRATION, NO_QUOTA].map((status) => (
          <EducationHomeLiveItem key={status} record={{ ...LIVE_CLASS, status }} />
        ))}
      </div>
      {['重炮杀', '马后炮', '双车错'].map((name, index) => (
        <VideoItem
          key={name}
          lesson={{ name, watchStatus: Number(index < chosen), isPlay: index === chosen }}
          onChoose={() => setChosen(index)}
        />
      ))}
    </Page>
  );
}
