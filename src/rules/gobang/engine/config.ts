/** How far the computer opponent searches. */
export const config = {
  /** The depth where none is asked for. */
  searchDeep: 8,
  /** The most candidates in a quiet position. */
  countLimit: 30,
  /** Seconds. */
  timeLimit: 100,
  /** How often one line may be lengthened for blocking a five. */
  spreadLimit: 1,
} as const;
