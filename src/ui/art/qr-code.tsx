/*
 * Turns a text into a QR code drawn as a single SVG path over a white ground. The path is worked
 * out again only when the text or the error correction changes, not for a new size or label.
 */
import { useMemo } from 'preact/hooks';
import { encode } from 'uqr';

interface QrCodeProps {
  text: string;
  label?: string;
  size?: number;
  /** Error correction. A code with a picture over its centre needs H. */
  ecc?: 'M' | 'Q' | 'H';
}

export function QrCode({ text, label = '二维码', size = 280, ecc = 'M' }: QrCodeProps) {
  const { side, path } = useMemo(() => {
    const code = encode(text, { border: 2, ecc });
    // One unit square for each dark module: column 3 of row 2 gives `M3 2h1v1h-1z`. Light modules
    // give empty strings, which vanish in the join.
    const dots = code.data.flatMap((row, y) => row.map((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : '')));
    return { side: code.size, path: dots.join('') };
  }, [text, ecc]);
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
