/** The packets for newcomers come first in each run of the app, and once. */
export const newcomerPackets = { handled: false }
