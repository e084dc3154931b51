/*
 * Logs in by SMS code, by password and by reloading, and gathers on the way everything that a
 * reader could see: console lines, the server's printed lines, storage and cookies, and monitor
 * reports. Tokens, salts and session keys are collected separately as they pass. At the end no
 * secret may occur in the readable text, and neither the password nor a token in the server's
 * files.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { Secrets } from '#server/secrets.ts';
import { BodyCipher } from '#server/socket/body-cipher.ts';
import { Hub } from '#server/socket/hub.ts';
import { CONSENTED, expect, test } from '../fixtures.ts';
import { formOf, openFromMenu, openSetting } from '../support/forms.ts';

const MOBILE = '13812345678';
const PASSWORD = 'qingshan_77';
const ID_NUMBER = '110101199003070011';

// The last check reads the server's data folder, so the server has to keep one.
test.use({ onDisk: true });

/** Everything that a script in the page can read of what the app keeps. */
function storedBy(page: Page): Promise<string> {
  return page.evaluate(() => JSON.stringify([localStorage, sessionStorage, document.cookie]));
}

test('no secret of a session reaches the console, the server’s log or readable storage', async ({
  newDevice,
  server,
}) => {
  const seen: string[] = [];
  const tokens = new Set<string>();
  const salts = new Set<string>();
  const sessionKeys = new Set<string>();
  // The terminal stands in for the phone that gets the SMS.
  server.ctx.options.print = (line) => line.startsWith('[短信') || seen.push(line);
  const { open } = BodyCipher.prototype;
  // A plain function, since it needs the cipher as its own this. It notes the key and then opens
  // the body as before, so the session does not notice.
  BodyCipher.prototype.open = function (sealed) {
    sessionKeys.add(this.key);
    return open.call(this, sealed);
  };
  // The prototype is shared by every server in this process, so the original method has to come
  // back when this one closes.
  server.ctx.onClose(() => (BodyCipher.prototype.open = open));

  const app = await newDevice({
    storage: CONSENTED,
    async prepare(page) {
      page.on('console', (line) => seen.push(line.text()));
      await page.route('**/auth/{register,refresh}', async (route) => {
        const response = await route.fetch();
        const { access_token, refresh_token, salt } = (await response.json()).result;
        // A reply without a refresh token adds its access token twice, which a Set keeps once.
        tokens.add(access_token).add(refresh_token ?? access_token);
        salts.add(salt);
        await route.fulfill({ response });
      });
    },
  });
  const inLobby = async () => {
    await expect(app.screen('HallScene')).toBeVisible();
    // The socket must be up before storage is read, so that whatever connecting stores is
    // included.
    await expect.poll(() => server.service(Hub).onlinePlayers).toHaveLength(1);
    seen.push(await storedBy(app.page));
  };
  server.login({ mobile: MOBILE });

  const login = formOf(app, 'UILogin');
  await login.fill({ input_phone: MOBILE });
  await login.enterCode(server, MOBILE);
  // Read while the form is still open; the login takes the field away.
  const code = await login.control('input_code').inputValue();
  await login.control('checkbox_rule').check();
  await login.tap('button_login');
  await inLobby();

  await openFromMenu(app, 'btn_real');
  const form = formOf(app, 'Auth');
  await form.fill({ input_realname: '林青山', input_id_num: ID_NUMBER });
  await form.control('check_private').check();
  await form.tap('btn_commit');
  await formOf(app, 'AuthResult').tap('btn_pass');

  await openSetting(app, 'btn_account_security');
  await formOf(app, 'SettingPwd').fill({ input_pwd: PASSWORD });
  await formOf(app, 'SettingPwd').tap('btn_confirm');
  await app.tap('label_pwd_login');
  const again = formOf(app, 'PasswordLogin');
  await again.fill({ input_phone: MOBILE, input_pwd: PASSWORD });
  await again.control('checkbox_rule').check();
  await again.tap('button_login');
  await inLobby();
  await app.page.reload();
  await inLobby();

  const { shared, rsaPrivateKey } = server.service(Secrets);
  const keys = [...salts, ...sessionKeys, shared.aesKey, shared.aesSec, shared.initSec, rsaPrivateKey];
  const readable = [...seen, JSON.stringify(await server.control('monitor-reports'))].join('\n');
  // Guards against an empty search: without five tokens, a session key and a known console line,
  // the checks below would pass while proving nothing.
  expect([tokens.size, sessionKeys.size > 0, readable.includes('socket connected')]).toEqual([5, true, true]);
  // Filtering leaves the secrets that were found, so a failure names them.
  expect([PASSWORD, ID_NUMBER, ...tokens, ...keys].filter((secret) => readable.includes(secret))).toEqual([]);
  // Word boundaries keep a longer number that happens to contain the code's digits from counting
  // as a leak.
  expect(readable).not.toMatch(new RegExp(`\\b${code}\\b`));

  // The server's file needs the salts, but must let nobody in.
  const folder = server.ctx.options.dataDir ?? '';
  // Latin-1 gives each byte one character, so binary files can be searched for plain ASCII text
  // without decoding errors.
  const file = readdirSync(folder)
    .map((name) => readFileSync(join(folder, name), 'latin1'))
    .join('');
  expect([PASSWORD, ...tokens].filter((secret) => file.includes(secret))).toEqual([]);
});
