/*
 * Words amounts and forms of address for the shop: 500 with 20 gold reads "500 + 20金币", and zero
 * freight adds nothing.
 */
import { type AddressInfo, AddressSex } from '#protocol/replies/market.ts';

export const withGold = (amount: number, gold: number | undefined) => (gold ? `${amount} + ${gold}金币` : `${amount}`);

export const freightSuffix = (freight = 0, unit = '元(运费)') => (freight > 0 ? `+${freight}${unit}` : '');

export const honorific = ({ sex }: AddressInfo) => (sex === AddressSex.man ? '先生' : '女士');
