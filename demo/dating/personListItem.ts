/*
 * Turns a person's record into the item shown in lists, with small helpers for age, place, video,
 * pinning and favourites that the profile, list and plan actions share. The helpers take the
 * current time or the city as an argument and store nothing. Form values are converted to numbers
 * here.
 */
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { formatDistance, type Place } from '../city/places.ts'
import { getRegionName } from '../city/regions.ts'
import { getOptionTitle } from './choices.ts'
import { getNameAndAvatar, interactions, type Person } from './data.ts'

export const getPersonPlace = ({ profile }: Person): Place => ({ lat: Number(profile.lat), lng: Number(profile.lng) })
/**
 * `birth` is in seconds and `now` in milliseconds, hence the factor 1000. Years count as 365.25
 * days and are rounded down, so 30.9 years give 30. Near a birthday the result can be off by a
 * day. Without a birth date the age is an empty text.
 */
export const getAge = ({ profile }: Person, now: number) =>
  profile.birth ? Math.floor((now - Number(profile.birth) * 1000) / (365.25 * day)) : ''
/** Returns the video, or an empty text if viewers have to unlock it first. */
export const getPublicVideo = ({ profile }: Person): string => (Number(profile.is_open_base) === 2 ? profile.video : '')
/** Added to the nickname, but only for the person's matchmaker. */
const stateTexts = { checking: '（审核中）', refused: '（未通过）', shown: '' }
/**
 * A person who was never pinned counts as pinned until 0. At the very moment `topUntil` the pin is
 * already over.
 */
export const isPinned = ({ topUntil = 0 }: Person, now: number) => topUntil > now
export const countCollectors = (city: City, { id }: Person) =>
  interactions(city).filter(({ kind, whom }) => kind === 'collected' && whom === id).length

/** `from`: the viewer's position, for the distance. `cared`: the viewer is the person's matchmaker. */
export function toPersonListItem(city: City, person: Person, from?: Place, cared = false) {
  const { id, profile, views } = person
  // Without a latitude there is no place to measure to, and the distance stays empty.
  // `distances_text` is then empty as well, without its leading space.
  const away = profile.lat ? formatDistance(from, getPersonPlace(person)) : ''
  return {
    id,
    nickname: getNameAndAvatar(city, person).nickname + (cared ? stateTexts[person.state] : ''),
    cover: profile.show_cover,
    video: getPublicVideo(person),
    is_top: isPinned(person, city.now()) ? 2 : 1,
    pv: views,
    area: getRegionName(profile.current_area || profile.current_city),
    distances_text: away && ` ${away}`,
    gneder: profile.gneder,
    age: getAge(person, city.now()),
    live: profile.live,
    live_text: getOptionTitle(city, 'live', profile.live),
    travel: profile.travel,
    travel_text: getOptionTitle(city, 'travel', profile.travel),
    marital_status_text: getOptionTitle(city, 'marital_status', profile.marital_status),
    education_text: getOptionTitle(city, 'education', profile.education),
    work: profile.work,
  }
}
