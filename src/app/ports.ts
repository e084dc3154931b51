/*
 * Fills the hooks that the core and net folders declare, so that they can use the interface, the
 * socket and the monitor without importing them. A hook has to be filled before the code that
 * calls it runs.
 */
import { DVersion } from '#core/config/build.ts';
import { corePorts } from '#core/ports.ts';
import { DUser } from '#core/user.ts';
import { netPorts } from '#net/ports.ts';
import { sessionPorts } from '#net/session/login.ts';
import { CSocket } from '#net/socket/socket.ts';
import { uicenter } from '#ui/uicenter.ts';
import { secondStage } from './code-stages.ts';
import { CClientMonitorMgr } from './monitor/monitor.ts';

/** Gives the earlier folders what they need of the later ones. */
export function fillPorts(): void {
  corePorts.toast = (text) => uicenter.createWaitBox(text);
  corePorts.ownUid = () => DUser.uid;
  corePorts.shellKnowsEmui = () => DVersion.reaches(DVersion.support_huawei_review);
  corePorts.setSocketUrl = (url) => {
    CSocket.Url = url;
  };

  // Comes before the single assignments below, which win if a name occurs in both.
  Object.assign(netPorts, sessionPorts);
  // Waits for the second stage but drops its result, so callers get only the moment of its
  // arrival.
  netPorts.secondStage = async () => void (await secondStage());
  netPorts.tagMonitorUser = () => CClientMonitorMgr.setUserConfig();

  uicenter.events.on('shown', CClientMonitorMgr, CClientMonitorMgr.setPage);
}
