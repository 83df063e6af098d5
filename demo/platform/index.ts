import type { Area } from '../areas.ts'
import filters from './filters.ts'
import forms from './forms.ts'
import menus from './menus.ts'
import phone from './phone.ts'
import platform from './platform.ts'
import wxchannels from './wxchannels.ts'

export default { actions: [filters, forms, menus, phone, platform, wxchannels] } satisfies Area
