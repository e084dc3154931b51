/** Some picture addresses travel as %XX and %uXXXX, which stand for 16-bit units and not for UTF-8 bytes. */

export function legacyEscape(text: string): string {
  return text.replace(/[^\w@*+./-]/g, (unit) => {
    const hex = unit.charCodeAt(0).toString(16).toUpperCase();
    return hex.length > 2 ? `%u${hex.padStart(4, '0')}` : `%${hex.padStart(2, '0')}`;
  });
}

export function legacyUnescape(text: string): string {
  return text.replace(/%(?:u([\dA-F]{4})|([\dA-F]{2}))/g, (_, wide, narrow) =>
    String.fromCharCode(Number.parseInt(wide ?? narrow, 16)),
  );
}
