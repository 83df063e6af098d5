const write = (...words: unknown[]) => console.log(...words)

/**
 * Writes to the console what was done and with which result, but never request bodies, tokens or positions.
 * The build turns each call `log(…)` into `log.at(place)(…)`, which adds the place in the source code.
 */
export const log = Object.assign(write, {
  at:
    (place: string) =>
    (...words: unknown[]) =>
      write(...words, `at ${place}`),
})
