/*
 * Shows the list, selection, text and sound widgets at work on made-up data. Where a widget keeps
 * its state in an object, the page builds that object once in `useMemo` and hands it to the
 * component that draws it. The objects that load or run on timers also take the page's owner, so
 * that their work is tied to the page's life. Plain choices, such as the chosen tab or the open
 * guide, live in `useState` and go back to the widgets as props.
 */
import { Mic, MicOff } from 'lucide-preact';
import { useMemo, useState } from 'preact/hooks';
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { useOwner } from '#engine/view.tsx';
import { GiftPicture } from '../art/gifts.tsx';
import { Medal } from '../kit/badge.tsx';
import { Button } from '../kit/button.tsx';
import { Card, Line, Row } from '../kit/layout.tsx';
import { Page } from '../kit/page.tsx';
import { chatStringTransHtml } from '../rich/chat.ts';
import { UIRichTextItem } from '../rich/chat-text.tsx';
import { HtmlText, MarkupLabel } from '../rich/html-text.tsx';
import { AdaptionList } from './adaption-list.ts';
import { Carousel } from './carousel.tsx';
import { type DGuidance, UIGuidance } from './guidance.tsx';
import { ELoadType } from './list-bottom-end.tsx';
import { Marquee, MarqueeScript } from './marquee.tsx';
import { PagedList } from './paged-list.tsx';
import { PhotoRow } from './photo-tiles.tsx';
import { UIAddPhoto } from './photos.ts';
import { SliderSelect, TCheckBoxSelectImg, UISelectHeader, UISliderSelect } from './selectors.tsx';
import { UIBanner } from './slides.ts';
import { LoopScrollView, Wheel } from './wheel.tsx';

/**
 * `numbered(3)` gives 1, 2, 3, and `numbered(10, 11)` gives 11 to 20.
 */
const numbered = (count: number, first = 1) => Array.from({ length: count }, (_, index) => first + index);

export function List() {
  const owner = useOwner();
  // The empty dependency list keeps one list for the page's whole life; a new one on each drawing
  // would lose the pages already loaded.
  const list = useMemo(() => {
    const places = new AdaptionList(owner, {
      load: async (page) => {
        await owner.delay(400);
        // Pages count from 1, so page 1 brings 1 to 10 and page 2 starts at 2 * 10 - 9 = 11.
        return { ok: true, data: numbered(10, page * 10 - 9) };
      },
      rows: (data) => data,
      // With ten rows a page, the total reaches 100 at the tenth page, which ends the list.
      next: ({ total }) => (total < 100 ? 'more' : 'end'),
    });
    // The constructor asks for nothing by itself, so the first page has to be requested here.
    places.reload();
    return places;
  }, []);
  return (
    <Page title="分页列表" bare>
      <PagedList list={list} end={ELoadType.RANKEND}>
        {(place) => <Row card leading={<Medal place={place} />} title={`棋友${place}`} value={2600 - place * 7} />}
      </PagedList>
    </Page>
  );
}

export function Pickers() {
  const owner = useOwner();
  const [tab, setTab] = useState(0);
  // Choosing a tab draws this page again. The memo keeps the same objects through it, so the
  // wheels hold their places and the banner goes on turning.
  const state = useMemo(() => {
    const banner = new UIBanner(owner);
    // Nothing waits for the promise: the banner has no pages until it is done, and then starts to
    // turn. Drawn pages, unlike addresses, pass the check without loading anything.
    void banner.setImages(
      [1, 10, 11].map((gift) => (
        <Card key={gift}>
          <Line justify="center">
            <GiftPicture gift={gift} size={130} />
          </Line>
        </Card>
      )),
    );
    const rounds = new UISliderSelect<number>();
    rounds.refreshView(
      numbered(9).map((round) => ({ title: `第${round}轮`, realData: round })),
      2,
    );
    const marquee = new MarqueeScript(owner);
    // The number counts rounds through the whole list of notices, not seconds.
    marquee.startLoopByNum(['恭喜<span style="color:#f0d89f">听雨</span>获得冬季赛冠军'], 999);
    // The index counts from 0, so this wheel opens on the third province; the next one, given no
    // index, opens on its first level.
    const provinces = new LoopScrollView(['北京', '江苏', '浙江', '四川', '广东'], 2);
    const levels = new LoopScrollView(numbered(9).map((level) => `${level}段`));
    return { banner, rounds, marquee, provinces, levels, photos: new UIAddPhoto(3) };
  }, []);
  // The first wheel has the default five slots, 400 pixels high with the middle slot 160 from the
  // top; the second has three, 240 high with its middle at 80.
  return (
    <Page title="选择与轮播" header={<Marquee of={state.marquee} />}>
      <Carousel of={state.banner} />
      <SliderSelect of={state.rounds} />
      <UISelectHeader items={['最新', '热门', '我的']} selectIdx={tab} onSelectItem={setTab} />
      <Card>
        <Line>
          <Wheel of={state.provinces} label="省份" />
          <Wheel of={state.levels} label="段位" slots={3} selectScale={1.2} />
        </Line>
        <PhotoRow of={state.photos} />
      </Card>
    </Page>
  );
}

export function TextAndSound() {
  const [speaking, setSpeaking] = useState(true);
  const [guide, setGuide] = useState<DGuidance>();
  // The target is the name of the button that opens the guide, so the two have to change together.
  const step = { text: '点这里，开始你的第一盘棋', jumpShow: true, arrClick: [{ target: 'btn_guide' }] };
  // The piece and tip sounds are spread into one object, so a name found in both would give one
  // button, with the tip's sound.
  return (
    <>
      <Page title="文字与声音">
        <Card>
          <HtmlText html={chatStringTransHtml('<b>好棋</b>@7@再来一盘@1@')} />
          <MarkupLabel html="<font color=#b5301f size=36><b>考级规则</b></font><br/>每题<u>限时</u>五分钟" />
          <UIRichTextItem text="昨天那盘中炮对屏风马下得真精彩@2@@5@，改天一起复盘吧@17@" boxWidth={450} />
        </Card>
        <Line justify="space-between">
          <TCheckBoxSelectImg
            label="麦克风"
            openIcon={Mic}
            closeIcon={MicOff}
            select={speaking}
            onChange={setSpeaking}
          />
          <TCheckBoxSelectImg
            label="禁言中"
            openIcon={Mic}
            closeIcon={MicOff}
            select
            onChange={setSpeaking}
            forbidden
          />
          <Button name="btn_guide" onTap={() => setGuide(step)}>
            新手引导
          </Button>
        </Line>
        <Line wrap>
          {Object.entries({ ...Sounds.piece, ...Sounds.tip }).map(([name, score]) => (
            <Button key={name} small variant="secondary" onTap={() => audio.playVoice(score)}>
              {name}
            </Button>
          ))}
          {Object.entries(Sounds.bgm).map(([name, score]) => (
            <Button key={name} small variant="teal" onTap={() => audio.playBgm(score)}>
              {name}
            </Button>
          ))}
          <Button small variant="teal" onTap={() => audio.stopBgm()}>
            停止音乐
          </Button>
        </Line>
      </Page>
      {guide && <UIGuidance step={guide} onClose={() => setGuide(undefined)} />}
    </>
  );
}
