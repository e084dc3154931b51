import { type AddressInfo, AddressSex } from '#protocol/replies/market.ts';
import { Service } from '../context.ts';
import type { Params } from '../params.ts';
import { refuse } from '../reply.ts';

interface Address extends AddressInfo {
  id: number;
  playerId: string;
}

/** Where each player has his goods sent. Whoever has an address has a default one. */
export class Addresses extends Service {
  private readonly addresses = this.db.collection<Address>('market_addresses');

  /** The default one first, then the newest. */
  of(playerId: string): Address[] {
    return this.addresses.where('playerId', playerId).sort((a, b) => b.acquiescence - a.acquiescence || b.id - a.id);
  }

  /** Refuses an address that is somebody else's. */
  get(playerId: string, id: number): Address {
    const address = this.addresses.get(id);
    return address?.playerId === playerId ? address : refuse('收货地址不存在');
  }

  /** A record with only `id` and `acquiescence` changes the default and nothing else. */
  save(playerId: string, params: Params): number {
    const known = params.has('id') ? this.get(playerId, params.int('id')) : undefined;
    const acquiescence = this.of(playerId).length ? 0 : 1;
    const saved = known
      ? this.addresses.put(known.id, { ...known, ...(params.has('name') && formOf(params)) })
      : this.addresses.add((id) => ({ id, playerId, acquiescence, ...formOf(params) }));
    if (params.flag('acquiescence')) this.makeDefault(playerId, saved.id);
    return saved.id;
  }

  remove(playerId: string, id: number): void {
    this.addresses.remove(this.get(playerId, id).id);
    const [first] = this.of(playerId);
    if (first) this.makeDefault(playerId, first.id);
  }

  forget(playerId: string): void {
    this.addresses.removeWhere('playerId', playerId);
  }

  private makeDefault(playerId: string, id: number): void {
    for (const address of this.of(playerId))
      this.addresses.put(address.id, { ...address, acquiescence: Number(address.id === id) });
  }
}

function formOf(params: Params) {
  return {
    name: params.text('name', 20),
    tel: params.text('tel', 20),
    address: params.text('address', 120),
    room: params.text('room', 40),
    sex: params.oneOf('sex', [AddressSex.man, AddressSex.woman]),
  };
}
