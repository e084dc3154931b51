/*
 * Builds the menu rows that save a game as a favourite and open the appeal box for it.
 */
import { MessageSquareWarning, Star } from 'lucide-preact';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { Favourite } from '../favourite.ts';
import type { GameAction } from './layout.tsx';

export function favouriteRow(name: string, favourite: Favourite): GameAction {
  // Read once, so label and highlight change only when the row is built again.
  const selected = favourite.isSet;
  return { name, icon: Star, label: selected ? '取消收藏' : '收藏', selected, onTap: () => favourite.toggle() };
}

export function appealRow(name: string, gameId: string): GameAction {
  const onTap = () => uicenter.show('UIAppealBox', UILayer.dialog, { data: { gameId } });
  return { name, icon: MessageSquareWarning, label: '申诉', onTap };
}
