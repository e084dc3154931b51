/*
 * Sample screens that put the kit's components to work with made-up content. Each holds its state
 * in local cells whose value and setter are spread straight into the controls, so a tap changes
 * the cell and the screen draws itself again. Several controls on a screen often share one cell,
 * which shows that they follow the value they are given rather than a state of their own.
 */
import { useSignal } from '@preact/signals';
import { Bell, Music, Share2, ShieldCheck, Smartphone, Trophy } from 'lucide-preact';
import { CurrencyChip, Medal, Tag } from './badge.tsx';
import { Button, IconButton } from './button.tsx';
import { CheckBox, DropDown, RadioGroup, Switch, Tabs } from './choice.tsx';
import { Question, Sheet } from './dialog.tsx';
import { Field, Slider, Stepper } from './field.tsx';
import { Card, Line, Row, Text } from './layout.tsx';
import { Page } from './page.tsx';
import { Avatar } from './picture.tsx';
import { Empty, Failed, Loading, Progress } from './status.tsx';

/**
 * The names double as list keys in the ranking, so they must differ from one another.
 */
const PLAYERS = ['听雨', '半山居士', '落子无悔', '观棋不语'];
/**
 * Numbers the labels from 0, so the value of an option is its position in the list.
 */
const optionsOf = (...labels: string[]) => labels.map((label, value) => ({ label, value }));

/**
 * Returns the pair of props that the kit's controls expect, ready to spread. Reading the cell
 * during render subscribes the component to it, and the setter then triggers the next render. It
 * is a hook, so it must be called in the same order each time.
 */
function useValue<T>(first: T) {
  const cell = useSignal(first);
  return { value: cell.value, onChange: (next: T) => (cell.value = next) };
}

export function Controls() {
  const phone = useValue('');
  // Shared by the tabs, the radio chips and the drop-down: 1 selects 执黑, 10分钟 and 13路 together,
  // and a change in one moves all three.
  const choice = useValue(1);
  // Drives both the switch and the check box; a tap on the 实名认证 row flips it too.
  const on = useValue(true);
  // The stepper and the slider show the same amount. At 6 of 9 the slider is filled to about 67%,
  // and a step up on the stepper moves it to 7.
  const amount = useValue(6);
  return (
    <Page title="控件" footer={<Button>登录</Button>}>
      <Card flush>
        <Field
          icon={Smartphone}
          label="手机号"
          placeholder="请输入您的手机号"
          value={phone.value}
          onInput={phone.onChange}
        />
        <Row icon={Music} title="背景音乐">
          <Switch label="背景音乐" checked={on.value} onChange={on.onChange} />
        </Row>
        <Row icon={ShieldCheck} title="实名认证" value="未认证" onTap={() => on.onChange(!on.value)} />
      </Card>
      <Card title="对局设置">
        <Tabs variant="pills" options={optionsOf('执红', '执黑', '随机')} {...choice} />
        <RadioGroup options={optionsOf('5分钟', '10分钟', '20分钟')} {...choice} />
        <DropDown options={optionsOf('9路', '13路', '19路')} {...choice} />
        <Line>
          <Stepper label="让子" max={9} {...amount} />
          <Slider label="让子" max={9} {...amount} />
        </Line>
        <CheckBox checked={on.value} onChange={on.onChange}>
          落子前确认
        </CheckBox>
      </Card>
      <Line justify="space-between">
        <Button variant="secondary">拒绝</Button>
        <Button variant="gold">领取</Button>
        <Button variant="teal" small>
          观战
        </Button>
        <Button small disabled>
          已使用
        </Button>
      </Line>
    </Page>
  );
}

/**
 * Place, frame and tag all follow from the position in the list: index 0 gets place 1, headbox1
 * and a gold 业9-1, index 3 gets place 4, no medal and a teal 业6-1. A tap on a row switches between
 * the two tabs, as 1 - 0 is 1 and 1 - 1 is 0; the retry button goes back to the first.
 */
export function RankedList() {
  const tab = useValue(0);
  return (
    <Page
      title="排行榜"
      actions={<IconButton icon={Share2} label="分享" />}
      header={<Tabs options={optionsOf('全国', '好友')} {...tab} />}
    >
      {PLAYERS.map((nickName, index) => (
        <Row
          key={nickName}
          card
          leading={
            <>
              <Medal place={index + 1} />
              <Avatar nickName={nickName} frame={`headbox/headbox${index + 1}.png`} size={80} />
            </>
          }
          title={nickName}
          detail="12-26 20:14 · 第46手"
          onTap={() => tab.onChange(1 - tab.value)}
        >
          <Tag tone={index ? 'teal' : 'gold'}>业{9 - index}-1</Tag>
        </Row>
      ))}
      <Failed onRetry={() => tab.onChange(0)} />
    </Page>
  );
}

/**
 * Starts with the question open. Both answers only close it, and the button on the page beneath
 * brings it back.
 */
export function StandardDialog() {
  const asking = useValue(true);
  // Spread into both answers, which therefore differ in their text alone.
  const dismiss = { onTap: () => asking.onChange(false) };
  return (
    <>
      <Page title="对话框">
        <Button onTap={() => asking.onChange(true)}>求和</Button>
      </Page>
      {asking.value && (
        <Question refuse={{ text: '拒绝', ...dismiss }} agree={{ text: '同意', ...dismiss }}>
          对方请求和棋，是否同意？
        </Question>
      )}
    </>
  );
}

/**
 * Shows the parts meant for a teal ground, with a sheet open over them from the start. The sheet
 * is given only `onClose`, so its close button and a tap above it do the same; the 我的赛事 button
 * opens it again.
 */
export function TealPageAndSheet() {
  const open = useValue(true);
  return (
    <>
      <Page tone="teal" title="象棋" actions={<IconButton icon={Bell} label="消息" badge={12} />}>
        <Line>
          <Avatar nickName="青山" />
          <Text size="l" bold>
            青山
          </Text>
          <CurrencyChip currency="gold" amount={3200} />
          <CurrencyChip currency="ingot" amount={18} />
        </Line>
        <Progress value={0.6} />
        <Loading />
        <Empty />
        <Button variant="light" icon={Trophy} onTap={() => open.onChange(true)}>
          我的赛事
        </Button>
      </Page>
      {open.value && (
        <Sheet title="我的赛事" onClose={() => open.onChange(false)}>
          <Empty />
        </Sheet>
      )}
    </>
  );
}
