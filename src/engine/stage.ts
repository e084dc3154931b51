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

/** A phone's keyboard has gone by then. */
const KEYBOARD_LEAVES_MS = 400;
/** Between a field and the keyboard. */
const FIELD_GAP = 16;

const TYPED_INTO = 'input:not([type="checkbox"], [type="radio"], [type="range"], [type="file"]), textarea';

function fieldOnKeyboard(): Element | undefined {
  const field = document.activeElement;
  return field?.matches(TYPED_INTO) && matchMedia('(pointer: coarse)').matches ? field : undefined;
}

/** The one element that everything is drawn in, scaled to the window. A landscape stage turns in an upright window. */
class Stage {
  @observable width = 750;
  @observable height = 1334;
  private scale = 1;
  private turned = false;
  /** The window, without what a keyboard has taken off it. */
  private room = { width: 0, height: 0 };
  private element: HTMLElement | undefined;
  private layout: StageLayout = { width: 750, height: 1334, fill: false };

  attach(element: HTMLElement): void {
    this.element = element;
    window.addEventListener('resize', () => this.measure());
    element.addEventListener('focusin', () => this.place());
    // The window may have changed its shape while the player typed.
    element.addEventListener('focusout', () => setTimeout(() => this.measure(), KEYBOARD_LEAVES_MS));
    this.measure();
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

  /** A keyboard makes the window lower, and never narrower. The stage keeps its size under it. */
  private measure(): void {
    const { innerWidth: width, innerHeight: height } = window;
    const isKeyboard = width === this.room.width && height < this.room.height && fieldOnKeyboard();
    if (!isKeyboard) this.room = { width, height };
    this.fit();
  }

  /** Raises the stage only as far as the field that is typed into needs. */
  private place(): void {
    if (!this.element) return;
    const { style } = this.element;
    const middle = this.room.height / 2;
    style.top = `${middle}px`;
    const field = window.innerHeight < this.room.height && fieldOnKeyboard();
    const hidden = field ? field.getBoundingClientRect().bottom + FIELD_GAP - window.innerHeight : 0;
    if (hidden > 0) style.top = `${middle - hidden}px`;
  }

  private fit(): void {
    if (!this.element) return;
    const { width, height, fill } = this.layout;
    const { room } = this;
    this.turned = width > height && room.height > room.width;
    const [across, down] = this.turned ? [room.height, room.width] : [room.width, room.height];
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
    this.place();
  }
}

export const stage = new Stage();
