/*
 * Bundles the action tables of this folder into the list that an `Area` holds.
 */
import type { Area } from '../city/area.ts'
import forms from './forms.ts'
import menus from './menus.ts'
import phone from './phone.ts'
import platform from './platform.ts'
import wxchannels from './wxchannels.ts'

export default { actions: [forms, menus, phone, platform, wxchannels] } satisfies Area
