/*
 * Builds the five toolbar actions that walk through a line, from the way out on the left to the
 * jump to the end. Each tap is passed on to the `Stepper`, which keeps the position and decides
 * what happens at either end.
 */
import { ChevronFirst, ChevronLast, ChevronLeft, ChevronRight, LogOut } from 'lucide-preact';
import type { GameAction } from '#play/screen/layout.tsx';

export interface Stepper {
  /**
   * The buttons send just -1 or 1.
   */
  transStep(delta: number): unknown;
  transFirstStep(): unknown;
  transLastStep(): unknown;
}

/** The bar of a tried line, or of an answer. */
export function stepButtons(stepper: Stepper, exit: () => unknown): GameAction[] {
  // The array order is the order of the actions, so the two jumps enclose the two single steps.
  return [
    { name: 'btn_exit', icon: LogOut, label: '退出', onTap: exit },
    { name: 'btn_bottom', icon: ChevronFirst, label: '开头', onTap: () => stepper.transFirstStep() },
    { name: 'btn_left', icon: ChevronLeft, label: '后退', onTap: () => stepper.transStep(-1) },
    { name: 'btn_right', icon: ChevronRight, label: '前进', onTap: () => stepper.transStep(1) },
    { name: 'btn_top', icon: ChevronLast, label: '末尾', onTap: () => stepper.transLastStep() },
  ];
}
