/*
 * Shows web pages and videos over the full screen until they are closed. A page runs in a
 * sandboxed frame, and the texts it posts are relayed to the app as `methodFromWeb`.
 */
import { signal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { callApp } from './app-link.ts';
import { present } from './overlay.tsx';
import { FullScreen } from './parts.tsx';

/**
 * Shared by all web views and switched by `showWeb` and `hideWeb`. Hiding leaves the frame
 * mounted, so the page is not closed.
 */
export const webHidden = signal(false);

function WebView({ url, title, onClose }: { url: string; title: string; onClose(): void }) {
  const frame = useRef<HTMLIFrameElement>(null);
  useEffect(() => {
    // The sandboxed page cannot reach the app; this one entry point is all it gets.
    const relay = ({ source, data }: MessageEvent) => {
      // The window also receives messages from other sources, so only those from this view's own
      // frame pass, and only texts.
      if (source === frame.current?.contentWindow && typeof data === 'string') callApp('methodFromWeb', data);
    };
    window.addEventListener('message', relay);
    return () => window.removeEventListener('message', relay);
  }, []);
  return (
    <FullScreen title={title} onClose={onClose} hidden={webHidden.value}>
      <iframe ref={frame} title={title} src={url} sandbox="allow-scripts allow-forms" />
    </FullScreen>
  );
}

export function openWeb(url: string, title = '') {
  // An earlier `hideWeb` would otherwise hide the new page too.
  webHidden.value = false;
  return present<string>((close) => <WebView url={url} title={title.trim() || '网页'} onClose={close} />);
}

/**
 * `seconds` arrives as text and becomes the start time: `90` gives `#t=90`, while an empty or
 * unreadable text gives `#t=0`.
 */
export function playVideo(url: string, seconds: string) {
  return present<string>((close) => (
    <FullScreen title="视频" onClose={close}>
      <video src={`${url}#t=${Number(seconds) || 0}`} controls autoPlay playsInline>
        <track kind="captions" />
      </video>
    </FullScreen>
  ));
}
