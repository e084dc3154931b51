/** Spread on an element that scrolls, so that the arrow keys can reach it even when it holds no control. */
export const SCROLLS = { tabIndex: 0, 'data-scrolls': true };
