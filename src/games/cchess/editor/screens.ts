/*
 * Makes the position editor openable under the name CChessBoardHit.
 */
import { registerScreens } from '#ui/registry.ts';
import { UICchessBoardHit } from './editor.tsx';

registerScreens({ CChessBoardHit: UICchessBoardHit });
