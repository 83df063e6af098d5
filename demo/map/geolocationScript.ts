import gcoord from 'gcoord'
import { createAgents } from '../city/agents.ts'
import { distance } from '../city/places.ts'

const cities = createAgents()
  .filter(({ status }) => !status)
  .map(({ lat, lng }) => {
    const [longitude, latitude] = gcoord.transform([Number(lng), Number(lat)], gcoord.GCJ02, gcoord.WGS84)
    return { lat: latitude, lng: longitude }
  })

/** Runs in the browser, and knows only what it is given there. */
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

/** Comes before the app: whoever is far from all that there is stands in the middle of the first city. */
export const geolocationScript = `<script>(${standIn})(${JSON.stringify(cities)}, ${distance})</script>`
