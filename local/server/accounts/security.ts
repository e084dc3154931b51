import { Service } from '../context.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Accounts } from './accounts.ts';
import { Sessions } from './sessions.ts';
import { SmsCodes } from './sms.ts';

const REBIND_WINDOW = 5 * 60_000;

const NOBODY = {
  deleted: true,
  nickName: '已注销用户',
  mobile: '',
  sex: '',
  birthday: '',
  province: '',
  city: '',
  name: '',
  idCard: '',
  authStatus: -1,
  existPasswd: 0,
  allowFriend: 0,
} as const;

/** Changes to the ways into an account: its password, its number, its end. */
export class Security extends Service {
  private readonly players = this.ctx.service(Players);
  private readonly accounts = this.ctx.service(Accounts);
  private readonly sessions = this.ctx.service(Sessions);
  private readonly sms = this.ctx.service(SmsCodes);
  /** By player: the code with which the bound number was last proven. */
  private readonly proven = new Map<string, { code: string; until: number }>();

  resetPassword(mobile: string, code: string, password: string): void {
    checkPassword(password);
    this.sms.verify(mobile, code);
    const { playerId } = this.players.findBy('mobile', mobile) ?? refuse('该手机号尚未注册');
    this.replacePassword(playerId, password);
  }

  changePassword({ playerId, existPasswd }: Player, password: string, oldPassword: string, account?: string): void {
    checkPassword(password);
    if (account && !/^(?=.*\d)(?=.*[a-z])[a-z\d]{8,18}$/i.test(account)) refuse('账号格式不正确');
    if (existPasswd && !this.accounts.hasPassword(playerId, oldPassword)) refuse('旧密码错误');
    this.replacePassword(playerId, password, account);
  }

  /** The same code goes on working for a while, as the app sends it again when the new number's code was mistyped. */
  proveBoundMobile(player: Player, mobile: string, code: string): void {
    if (mobile !== player.mobile) refuse('该手机号不是当前绑定的手机号');
    if (this.provenCode(player) === code) return;
    this.sms.verify(mobile, code);
    this.proven.set(player.playerId, { code, until: this.clock.now() + REBIND_WINDOW });
  }

  bindMobile(player: Player, mobile: string, code: string): Player {
    if (player.mobile && !this.provenCode(player)) refuse('请先验证原手机号');
    this.sms.verify(mobile, code);
    if (this.players.findBy('mobile', mobile)) refuse('该手机号已被绑定');
    this.proven.delete(player.playerId);
    return this.players.update(player.playerId, { mobile });
  }

  /** A nameless record stays, because other players' games refer to it. */
  deleteAccount(playerId: string): void {
    this.db.transaction(() => {
      this.accounts.forget(playerId);
      this.sessions.revoke(playerId);
      this.players.update(playerId, NOBODY);
      this.players.deleted.fire(playerId);
    });
  }

  private provenCode({ playerId }: Player): string | undefined {
    const proof = this.proven.get(playerId);
    return proof && proof.until > this.clock.now() ? proof.code : undefined;
  }

  /** Whoever knew the old password is logged out. */
  private replacePassword(playerId: string, password: string, account?: string): void {
    this.accounts.setPassword(playerId, password, account);
    this.sessions.revoke(playerId);
  }
}

function checkPassword(password: string): void {
  if (password.length < 6 || password.length > 18) refuse('密码须为6-18位字符');
}
