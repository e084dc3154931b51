// Each run builds into a folder of its own, which its workers learn through the environment.
process.env.E2E_APP_DIR ||= `.build/e2e-${process.pid}`;

export const APP_DIR = process.env.E2E_APP_DIR;
