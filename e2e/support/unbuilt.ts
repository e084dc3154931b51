/** Calls of the halls' entries to subjects that the local server does not hold. Any other unknown path is a fault. */
export const UNBUILT_PATH =
  /^(Unknown path: \w+ |Status 404: http:\/\/[^/]+)\/api\/(check\/point|go\/capture|sudoku\/(daily|simulation)|org|sportsman|forum)/;
