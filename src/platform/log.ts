const write = (...words: unknown[]) => console.log(...words)

/**
 * Writes a line to the console: what was done and how it went, never bodies, tokens or positions.
 * The build turns each call `log(…)` into `log.at(place)(…)`, which ends the line with its place in the source.
 */
export const log = Object.assign(write, {
  at:
    (place: string) =>
    (...words: unknown[]) =>
      write(...words, `at ${place}`),
})
