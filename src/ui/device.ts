import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import { stage } from '#engine/stage.ts';

const SHORT_SIDE = 750;
const LONG_SIDE = 1334;
const DESIGN_RATIO = 1.78;
const TOLERANCE = 0.168;

export enum EDeviceMode {
  NORMAL = 0,
  /** Taller than the design: a long phone upright, a tablet on its side. */
  HIGH = 1,
  WIDE = 2,
}

export function classifyDevice(width: number, height: number, landscape: boolean): EDeviceMode {
  const ratio = Math.round((100 * Math.max(width, height)) / Math.min(width, height)) / 100;
  if (Math.abs(DESIGN_RATIO - ratio) < TOLERANCE) return EDeviceMode.NORMAL;
  return ratio > DESIGN_RATIO === landscape ? EDeviceMode.WIDE : EDeviceMode.HIGH;
}

/** Fits the stage to the device. A phone is filled; a browser shows the whole design unless its address says `test`. */
class D_UISetting {
  designWidth = SHORT_SIDE;
  designHeight = LONG_SIDE;
  @observable landscape = false;

  /** Told by the stage, which keeps the design's shape where it does not fill the window. */
  get mode(): EDeviceMode {
    return classifyDevice(stage.width, stage.height, this.landscape);
  }

  /** How far pages keep from the notch and the home bar. */
  get IpxOff(): { top: number; bottom: number } {
    if (this.landscape || this.mode !== EDeviceMode.HIGH) return { top: 0, bottom: 0 };
    return { top: 48, bottom: FNative.isAndroid ? 0 : 40 };
  }

  setScreen(orientation: 'vertical' | 'horizontal' = 'vertical'): void {
    this.landscape = orientation === 'horizontal';
    this.designWidth = this.landscape ? LONG_SIDE : SHORT_SIDE;
    this.designHeight = this.landscape ? SHORT_SIDE : LONG_SIDE;
    const fill = FNative.isMobile || new URLSearchParams(location.search).has('test');
    stage.setLayout({ width: this.designWidth, height: this.designHeight, fill });
  }
}

export const DUISetting = new D_UISetting();
