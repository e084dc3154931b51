/** What has just come up or gone needs this long to be seen and answered. */
const SETTLING_MS = 300;
/** Taps no further apart, in pixels of the screen, are meant for the same thing. */
const SAME_PLACE = 24;

/** Told where the finger had landed. */
type Tap = (landing: PointerEvent) => unknown;

interface Landing {
  control: Element | undefined;
  /** Drawing may turn one button into another. */
  name: string | undefined;
  x: number;
  y: number;
  at: number;
  byMouse: boolean;
}

function controlAt(target: EventTarget | null) {
  const control = target instanceof Element ? (target.closest('button') ?? target) : undefined;
  return { control, name: control?.getAttribute('data-name') ?? undefined };
}

function hits(target: EventTarget | null, { control, name }: Landing): boolean {
  const now = controlAt(target);
  return now.control === control && now.name === name;
}

function drop(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

/**
 * Makes a tap count for what stood there when the player decided on it. That holds for fingers and for the second click
 * of a double one. All times are on the events' own clock.
 */
class Taps {
  private changedAt = Number.NEGATIVE_INFINITY;
  private settledAt = Number.NEGATIVE_INFINITY;
  private landing: Landing | undefined;
  private lifted: Landing | undefined;
  private ignoring = false;
  /** Fingers on boards and keys, in the order in which they have landed. */
  private readonly presses = new Map<number, { tap: Tap; landing: PointerEvent }>();

  /** Something has come up, or has gone and uncovered what lay beneath it. */
  settle(duration = SETTLING_MS): void {
    this.changedAt = new Event('settle').timeStamp;
    this.settledAt = Math.max(this.settledAt, this.changedAt + duration);
  }

  /** Keeps mistaken taps from all that the element holds. */
  guard(element: HTMLElement): void {
    const capture = true;
    element.addEventListener('pointerdown', (event) => this.onLanding(event), { capture });
    element.addEventListener('mousedown', (event) => this.onMouseDown(event), { capture });
    element.addEventListener('pointerup', (event) => this.onLift(event), { capture });
    element.addEventListener('click', (event) => this.onClick(event), { capture });
  }

  /** Begins a tap, which counts as its finger lifts. */
  press(landing: PointerEvent, tap: Tap): void {
    this.presses.set(landing.pointerId, { tap, landing });
  }

  /** The finger has slid to where its tap does something else. */
  slide({ pointerId }: PointerEvent, tap: Tap): void {
    const press = this.presses.get(pointerId);
    if (press) press.tap = tap;
  }

  /**
   * Two quick thumbs may lift in either order: their taps count in the order in which they have landed. False if the
   * finger had not begun a tap, or it has counted already.
   */
  lift({ pointerId, timeStamp }: PointerEvent): boolean {
    if (!this.presses.has(pointerId)) return false;
    for (const [id, { tap, landing }] of this.presses) {
      // A hand that rests on the glass does not tap.
      if (id !== pointerId && timeStamp - landing.timeStamp > SETTLING_MS) continue;
      this.presses.delete(id);
      tap(landing);
      if (id === pointerId) break;
    }
    return true;
  }

  /** False if the finger had not begun a tap. */
  cancel({ pointerId }: PointerEvent): boolean {
    return this.presses.delete(pointerId);
  }

  private onLanding(event: PointerEvent): void {
    const { clientX: x, clientY: y, timeStamp: at, isPrimary, pointerType } = event;
    // No other finger is down: one that lifted outside the page, or whose key has gone, has left its press behind.
    if (isPrimary) this.presses.clear();
    const byMouse = pointerType === 'mouse';
    this.ignoring = !byMouse && this.isMistaken(event);
    this.landing = { ...controlAt(event.target), x, y, at, byMouse };
    if (this.ignoring) event.stopPropagation();
  }

  /** Only this event tells a double click. After a touch it comes late, and would still move the focus. */
  private onMouseDown(event: MouseEvent): void {
    // What came up before the first click had been seen by then.
    const isSeen = !!this.lifted && this.lifted.at > this.changedAt;
    if (this.landing?.byMouse && event.detail > 1 && this.isMistaken(event, isSeen)) {
      this.ignoring = true;
      this.presses.clear();
    }
    if (this.ignoring) drop(event);
  }

  private onLift({ clientX: x, clientY: y, timeStamp: at }: PointerEvent): void {
    if (this.landing && !this.ignoring) this.lifted = { ...this.landing, x, y, at };
  }

  private onClick(event: MouseEvent): void {
    const { landing } = this;
    // A key clicks too.
    if (event.detail === 0 || !landing) return;
    const cameBetween = !landing.byMouse && this.changedAt > landing.at && !hits(event.target, landing);
    if (this.ignoring || cameBetween) drop(event);
  }

  private isMistaken({ clientX, clientY, timeStamp }: MouseEvent, isSeen = false): boolean {
    if (timeStamp < this.settledAt && !isSeen) return true;
    const { lifted } = this;
    if (!lifted || timeStamp - lifted.at > SETTLING_MS) return false;
    const isNear = Math.hypot(clientX - lifted.x, clientY - lifted.y) <= SAME_PLACE;
    return isNear && !hits(document.elementFromPoint(lifted.x, lifted.y), lifted);
  }
}

export const taps = new Taps();
