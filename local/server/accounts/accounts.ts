import { scryptSync, timingSafeEqual } from 'node:crypto';
import { randomText } from '../cipher.ts';
import { Service } from '../context.ts';
import { nameFrom } from '../players/names.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

interface Password {
  playerId: string;
  /** The name to log in with, beside the bound number. */
  account: string;
  salt: string;
  hash: string;
}

/** The answer of an identity step: what the token service will exchange for tokens. */
export interface Identity {
  uuid: string;
  channel: string;
}

interface Proof {
  playerId: string;
  channel: string;
  isNew: boolean;
  expiresAt: number;
}

const PROOF_LIFE = 60_000;

const hashOf = (password: string, salt: string) => scryptSync(password, salt, 32);

/** The ways to prove who one is. The user id that each hands out is good for one token request. */
export class Accounts extends Service {
  private readonly players = this.ctx.service(Players);
  private readonly passwords = this.db.collection<Password>('passwords');
  /** By channel and the id that the channel knows the player by. */
  private readonly links = this.db.collection<{ playerId: string }>('channel_links');
  private readonly proofs = new Map<string, Proof>();

  /** For a number whose code was just checked. An unknown one is registered. */
  byMobile(mobile: string): Identity {
    const player = this.players.findBy('mobile', mobile) ?? this.players.create({ mobile });
    return this.prove(player.playerId, 'MOBILE');
  }

  byPassword(account: string, password: string): Identity {
    const owner = this.passwords.where('account', account)[0] ?? this.players.findBy('mobile', account);
    if (!owner || !this.hasPassword(owner.playerId, password)) refuse('账号或密码错误');
    return this.prove(owner.playerId, this.players.get(owner.playerId).channel);
  }

  /** No channel can be asked from here, so the shell's word is taken. An unknown id is registered. */
  byChannel(channel: string, channelId: string): Identity {
    const key = `${channel}:${channelId}`;
    const known = this.links.get(key);
    const { playerId } = known ?? this.links.put(key, { playerId: this.players.create({ channel }).playerId });
    return this.prove(playerId, channel, !known);
  }

  /** The player behind an identity. A channel's nickname names a new player only. */
  redeem({ uuid, channel }: Identity, nickName?: string): Player {
    const proof = this.proofs.get(uuid);
    this.proofs.delete(uuid);
    if (proof?.channel !== channel || proof.expiresAt < this.clock.now()) refuse('登录已失效，请重新登录');
    const name = proof.isNew && nickName ? nameFrom(nickName) : '';
    return this.players.update(proof.playerId, { channel, ...(name && { nickName: name }) });
  }

  /** Without `account` the name to log in with stays as it is. */
  setPassword(playerId: string, password: string, account = this.passwords.get(playerId)?.account ?? ''): void {
    const holders = account
      ? [...this.passwords.where('account', account), this.players.findBy('mobile', account)]
      : [];
    if (holders.some((holder) => holder && holder.playerId !== playerId)) refuse('该账号已被使用');
    const salt = randomText(32);
    this.passwords.put(playerId, { playerId, account, salt, hash: hashOf(password, salt).toString('hex') });
    this.players.update(playerId, { existPasswd: 1 });
    this.voidProofs(playerId);
  }

  hasPassword(playerId: string, password: string): boolean {
    const stored = this.passwords.get(playerId);
    return stored !== undefined && timingSafeEqual(hashOf(password, stored.salt), Buffer.from(stored.hash, 'hex'));
  }

  /** Makes a password account, or gives the one of that name this password. */
  provide(account: string, password: string): Player {
    const { playerId } =
      this.passwords.where('account', account)[0] ?? this.players.create({ channel: 'GENERATOR', guideState: 2 });
    this.setPassword(playerId, password, account);
    return this.players.get(playerId);
  }

  /** Closes every way in but the bound number, which is part of the player's record. */
  forget(playerId: string): void {
    this.passwords.remove(playerId);
    this.links.removeWhere('playerId', playerId);
    this.voidProofs(playerId);
  }

  private voidProofs(playerId: string): void {
    for (const [uuid, proof] of this.proofs) if (proof.playerId === playerId) this.proofs.delete(uuid);
  }

  private prove(playerId: string, channel: string, isNew = false): Identity {
    const uuid = randomText(32);
    this.proofs.set(uuid, { playerId, channel, isNew, expiresAt: this.clock.now() + PROOF_LIFE });
    return { uuid, channel };
  }
}
