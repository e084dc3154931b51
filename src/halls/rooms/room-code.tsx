/*
 * Draws a room number in a fixed row of cells, and sets the length that the keypad also enforces.
 */
import css from './rooms.module.css';

export const CODE_LENGTH = 6;

/** A room's number, a digit in each cell. */
export function RoomCode({ code }: { code: string }) {
  // Cells without a digit stay empty. For 12 the third cell gets data-next; a full number marks
  // none.
  return (
    <output class={css.code} aria-label="房间号" data-name="clip_room_code">
      {Array.from({ length: CODE_LENGTH }, (_, index) => (
        <span key={index} data-name={`label_number${index + 1}`} data-next={index === code.length || undefined}>
          {code[index]}
        </span>
      ))}
    </output>
  );
}
