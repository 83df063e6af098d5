import { getCityId } from '../city/regions.ts'

/** A residential community (小区). */
export interface Community {
  id: number
  name: string
  areaid: number
  address: string
  lat: number
  lng: number
  /** Year of construction. 0: unknown. */
  built: number
  /** An id of `buildingTypes`. */
  construction: number
  /** Yuan per m². */
  price: number
  labels: string[]
  phone: string
  pictures: string[]
  video: string
  panorama: string
  /** HTML. */
  about: string
  /** Other details, by the app's field names. */
  facts: Record<string, string>
}

/** Returns the region in the fields that the app's forms send. */
export const regionFields = ({ areaid }: Pick<Community, 'areaid'>) => ({
  current_province: '330000',
  current_city: getCityId(areaid),
  current_area: String(areaid),
})
