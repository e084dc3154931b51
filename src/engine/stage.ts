import { observable } from './observable.ts';

export interface Point {
  x: number;
  y: number;
}

export interface StageLayout {
  /** The design size: one unit is one CSS pixel. */
  width: number;
  height: number;
  /** Grow along one axis to fill a window of its orientation, instead of leaving bars. */
  fill: boolean;
}

/** The one element that everything is drawn in, scaled to the window. A landscape stage turns in an upright window. */
class Stage {
  @observable width = 750;
  @observable height = 1334;
  private scale = 1;
  private turned = false;
  private element: HTMLElement | undefined;
  private layout: StageLayout = { width: 750, height: 1334, fill: false };

  attach(element: HTMLElement): void {
    this.element = element;
    window.addEventListener('resize', () => this.fit());
    this.fit();
  }

  setLayout(layout: StageLayout): void {
    this.layout = layout;
    this.fit();
  }

  /** Where a pointer is inside an element (the stage by default), in design units from its top left corner. */
  toLocal(pointer: { clientX: number; clientY: number }, element: Element | undefined = this.element): Point {
    const box = element?.getBoundingClientRect() ?? { left: 0, top: 0, right: 0 };
    const { clientX, clientY } = pointer;
    return this.turned
      ? { x: (clientY - box.top) / this.scale, y: (box.right - clientX) / this.scale }
      : { x: (clientX - box.left) / this.scale, y: (clientY - box.top) / this.scale };
  }

  /** An element's box on the stage, in design units. */
  boxOf(element: Element): Point & { width: number; height: number } {
    const { left, right, top, width, height } = element.getBoundingClientRect();
    const corner = this.toLocal({ clientX: this.turned ? right : left, clientY: top });
    const [across, down] = this.turned ? [height, width] : [width, height];
    return { ...corner, width: across / this.scale, height: down / this.scale };
  }

  private fit(): void {
    if (!this.element) return;
    const { width, height, fill } = this.layout;
    const { innerWidth, innerHeight } = window;
    // A phone's keyboard shortens the window; the stage keeps its size while the player types.
    if (document.activeElement?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches) return;
    this.turned = width > height && innerHeight > innerWidth;
    const [across, down] = this.turned ? [innerHeight, innerWidth] : [innerWidth, innerHeight];
    this.scale = Math.min(across / width, down / height) || 1;
    // An upright stage does not spread over a wide window: its pages are made for phones and tablets.
    const grows = fill && width > height === across > down;
    this.width = grows ? across / this.scale : width;
    this.height = grows ? down / this.scale : height;
    Object.assign(this.element.style, {
      width: `${this.width}px`,
      height: `${this.height}px`,
      transform: `translate(-50%, -50%) rotate(${this.turned ? 90 : 0}deg) scale(${this.scale})`,
    });
  }
}

export const stage = new Stage();
