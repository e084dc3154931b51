/*
 * Registers the board editor under ChessBoardHit, the name the hall opens it by.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIChessBoardHit } from './editor.tsx';

registerScreens({ ChessBoardHit: UIChessBoardHit });
