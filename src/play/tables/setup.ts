/*
 * Starts the table manager as a side effect of being imported.
 */
import { CTableMgr } from './table-manager.ts';

CTableMgr.init();
