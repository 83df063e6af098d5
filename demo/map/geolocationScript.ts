import gcoord from 'gcoord'
import { createAgents } from '../city/agents.ts'
import { distance } from '../city/places.ts'

const cities = createAgents()
  .filter(({ status }) => !status)
  .map(({ lat, lng }) => {
    const [longitude, latitude] = gcoord.transform([Number(lng), Number(lat)], gcoord.GCJ02, gcoord.WGS84)
    return { lat: latitude, lng: longitude }
  })

/** Runs in the browser, so it can only use its parameters. */
function standIn(places: typeof cities, away: typeof distance) {
  const { geolocation } = navigator
  const ask = geolocation.getCurrentPosition.bind(geolocation)
  geolocation.getCurrentPosition = (found, ...more) =>
    ask(
      ({ timestamp, coords }) => {
        const here = { lat: coords.latitude, lng: coords.longitude }
        const { lat, lng } = places.some((place) => away(here, place) < 12) ? here : places[0]
        found({
          timestamp,
          coords: { accuracy: coords.accuracy, latitude: lat, longitude: lng },
        } as GeolocationPosition)
      },
      ...more,
    )
}

/**
 * A script that runs before the app. If the device is far from all stand-in cities, it reports the middle of the first
 * city.
 */
export const geolocationScript = `<script>(${standIn})(${JSON.stringify(cities)}, ${distance})</script>`
