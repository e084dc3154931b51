/**
 * Loads only what the address asks for: one screen, or the showroom.
 */
const screen = new URLSearchParams(location.search).get('screen');

if (screen) await (await import('./open-screen.ts')).openScreen(screen);
else (await import('./showroom.tsx')).showExhibits();

export {};
