// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UIAthleteAuth } from './form.tsx';

it('asks the holder of another document for each fact in turn, and sends the lowest rank without a photo', async () => {
  const table = new TestTable(GameKind.sudoku);
  // Puts the real request method back, so that the form's requests get as far as the fake fetch.
  vi.mocked(LHttpAPI.httpReq).mockRestore();
  const sent = fakeFetch(() => ({ code: 1, result: { attestation: 0, name: 'Ann' } }));
  const callBack = vi.fn();
  const { control, tap } = await open(new UIAthleteAuth(), { callBack });
  await vi.waitFor(() => expect(control('input_name')).toHaveProperty('value', 'Ann'));
  // Gives back a function, so the control is looked up when the step runs and not while the table
  // of steps is built.
  const fill = (name: string, value: string) => () =>
    Object.assign(control(name) ?? expect.unreachable(), { value }).dispatchEvent(new Event('input'));
  const choose = (name: string, index: number) => async () => {
    await tap(name);
    control(name)?.parentElement?.querySelectorAll<HTMLElement>('[role=option]')[index]?.click();
  };
  // Each key is the reminder expected before its step, and the step supplies just that fact. The
  // keys keep the order in which they are written, so this order must match the checks in submit.
  const steps = {
    请输入身份证号: fill('input_idCard', 'E-12'),
    请输入联系方式: fill('input_phone', '138'),
    请输入验证码: fill('input_code', '4321'),
    请选择性别: choose('box_gender', 2),
    请输入国家: fill('input_nationality', 'Peru'),
    // The event stands in for the picker, which the form hears only through the Dispatcher.
    请选择出生日期: () => Dispatcher.dispatch(UI_EVENT.BIRTH_DAY_CHANGE, '1990-5-3'),
    请输入城市: fill('input_city', 'Lima'),
    请阅读并且同意隐私政策: () =>
      Object.assign(control('check_private') ?? expect.unreachable(), { checked: true }).dispatchEvent(
        new Event('change'),
      ),
    请选择段位: choose('box_rank', 1),
  };
  // Option 1 is the document from elsewhere, which brings up the rows for gender, nationality,
  // birth and city.
  await choose('box_card_type', 1)();
  for (const step of Object.values(steps)) {
    await tap('btn_commit');
    await step();
  }
  await tap('btn_commit');
  await vi.waitFor(() => expect(callBack).toHaveBeenCalledOnce());
  expect(table.toasts).toEqual(Object.keys(steps));
  // The first request, sent[0], asked for the identity. Option 1 of the ranks is level 0, as
  // option 0 means no choice, and the undefined url drops out of the JSON.
  expect(sent[1]?.line).toBe(
    'POST api/sportsman/apply {"name":"Ann","phone":"138","status":1,"idCard":"E-12","level":0,"type":8,"phoneCode":"4321","nationality":"Peru","gender":2,"birth":"1990-5-3","location":"Lima"}',
  );
  // The faked record has attestation 0 and no application, so hasApplied is false and no result
  // screen opens.
  expect(table.screens.size).toBe(0);
});
