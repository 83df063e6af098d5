import type { City } from '../city/city.ts'
import { perCity } from '../city/records.ts'
import type { Store } from '../city/stores.ts'

/** Facilities of a whole hotel, not of a room. */
const facilities = ['免费停车', '无线网络', '行李寄存', '早餐厅', '电梯']
export const getFacilities = ({ id, score }: Store) =>
  facilities
    .filter((_, at) => score > 0 && (id + at) % 3 > 0)
    .map((title, at) => ({ title, image: `/pictures/icons/hotel/choose.png?${at}` }))

/** Only one hotel has a video and a panorama. */
export const hotelVideos: Record<number, { videourl: string; panorama: string }> = {
  10: { videourl: '/pictures/film.webm', panorama: '/pictures/scenes/lake.png?season=summer' },
}

const recommended = perCity(() => [10, 9, 19002, 19003])
export const getRecommendedHotels = (city: City) => recommended(city).map((id) => city.store(id))
