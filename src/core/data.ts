import { DApp } from './config/build.ts';
import { DSecret } from './config/config.ts';
import { DCache } from './storage/cache.ts';
import { CDataTableMgr } from './tables.ts';
import { DUser } from './user.ts';

const tables = new CDataTableMgr();

/** Resolves when the stored credentials can be read. Nothing waits for the tables; `done` hears of their end. */
export async function DataCenterInitialize(done?: () => void): Promise<void> {
  tables.initialize(done);
  await DCache.initialize();
}

/** The records that live for the whole run. All but the tables can also be imported from their own modules. */
export const DataCenter = { DApp, DUser, DCache, DSecret, CDataTableMgr: tables, DataCenterInitialize };
