/** Calls of the halls' entries to subjects that the local server does not hold. Any other unknown path is a fault. */
export const UNBUILT_PATH = /^(Unknown path: \w+ |Status 404: http:\/\/[^/]+)\/api\/(NONE)/;
