import { DApp } from './build.ts';
import { DCache } from './cache.ts';
import { DSecret } from './config.ts';
import { CDataTableMgr } from './tables.ts';
import { DUser } from './user.ts';

/** The records that live for the whole run. Each can also be imported from its own module. */
export const DataCenter = {
  DApp,
  DUser,
  DCache,
  DSecret,
  CDataTableMgr: new CDataTableMgr(),

  /** Resolves when the stored credentials can be read. Nothing waits for the tables; `done` hears of their end. */
  async DataCenterInitialize(done?: () => void): Promise<void> {
    DataCenter.CDataTableMgr.initialize(done);
    await DCache.initialize();
  },
};
