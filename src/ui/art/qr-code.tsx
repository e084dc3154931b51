import { useMemo } from 'preact/hooks';
import { encode } from 'uqr';

export function QrCode({ text, label = '二维码', size = 280 }: { text: string; label?: string; size?: number }) {
  const { side, path } = useMemo(() => {
    const code = encode(text, { border: 2, ecc: 'M' });
    const dots = code.data.flatMap((row, y) => row.map((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : '')));
    return { side: code.size, path: dots.join('') };
  }, [text]);
  return (
    <svg
      role="img"
      aria-label={label}
      viewBox={`0 0 ${side} ${side}`}
      width={size}
      height={size}
      shape-rendering="crispEdges"
    >
      <rect width={side} height={side} fill="#fff" />
      <path d={path} fill="#0f3d40" />
    </svg>
  );
}
