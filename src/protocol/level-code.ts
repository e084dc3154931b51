/** A chapter's code is one character, and a level's is that character followed by the level's number. */
export const levelCode = (bigPointCode: string, level: number | string): string => `${bigPointCode}${level}`;

/** Level numbers travel as text or as numbers; 0 stands for none. */
export const wholeLevel = (level: number | string | null | undefined): number =>
  Number.parseInt(String(level), 10) || 0;

export const levelOfCode = (code: string | null | undefined): number => wholeLevel(code?.slice(1));
