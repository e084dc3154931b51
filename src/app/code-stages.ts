import { Logger } from '#core/log/log.ts';
import { uicenter } from '#ui/uicenter.ts';

type SecondStage = typeof import('./second-stage.ts');

let fetching: Promise<SecondStage | undefined> | undefined;

/** Starts fetching the rest of the code. A failure stays quiet until something needs that code. */
export function fetchSecondStage(): Promise<SecondStage | undefined> {
  fetching ??= import('./second-stage.ts').catch((error: unknown) => {
    Logger.error('CGlobal', 'second stage', error);
    return undefined;
  });
  return fetching;
}

/** Resolves once all the code is in. A browser does not retry a failed import, so the only way on is a reload. */
export function secondStage(): Promise<SecondStage> {
  return new Promise((resolve) => {
    void fetchSecondStage().then((code) => (code ? resolve(code) : offerReload()));
  });
}

function offerReload(): void {
  uicenter.lock(false);
  uicenter.showSystemTip({
    tip: '资源加载失败，请检查网络后重试',
    okTxt: '重新加载',
    onlyConfirm: true,
    okCall: () => location.reload(),
  });
}
