/** Red packets for newcomers are offered once after each start of the app, before all others. */
export const newcomerPackets = { handled: false }
