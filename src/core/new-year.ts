/** The new-year activity, as the lobby last heard of it. */
export const DNewYearActive = {
  /** Whether the halls offer its rankings. */
  showRankUI: false,
};
