// The server's modules: the file's name is the module's, "platform" holds the actions that name none.

export { default as citycard } from './citycard.ts'
export { headline, housekeep, pocket, recruit } from './filters.ts'
export { default as goods } from './goods.ts'
export { default as im } from './im.ts'
export { default as member } from './member.ts'
export { default as pay } from './pay.ts'
export { default as platform } from './platform.ts'
export { default as rush } from './rush.ts'
export { default as store } from './store.ts'
export { default as wxchannels } from './wxchannels.ts'
