const rate = 16_000
/** Notes as steps of a five-note scale, each a quarter of a second long. A dot is a rest. */
const melodies: Record<string, string> = {
  '/music/lake.wav': '0.2.4.3.2...1.2.0...-1.0.2.1.0...0.2.4.5.4.3.2...3.1.2.0......',
  '/music/luck.wav': '0246135724687654',
}
const scale = [0, 2, 4, 7, 9]

/** Serves music for operators' pages. It sounds like a plucked string. */
export function serveMusic(request: Request): Response | undefined {
  const melody = melodies[new URL(request.url).pathname]
  if (!melody) return undefined
  const notes = melody.match(/-?\d|\./g)!
  const samples = new Float32Array((notes.length * rate) / 4)
  for (const [at, note] of notes.entries()) if (note !== '.') pluck(samples, Number(note), (at * rate) / 4)
  const file = wave(samples)
  // Players can only restart a file if they know its length.
  const headers = { 'content-type': 'audio/wav', 'content-length': `${file.size}`, 'cache-control': 'max-age=3600' }
  return new Response(file, { headers })
}

/** Imitates a string: a short noise repeats and gets softer each time. */
function pluck(samples: Float32Array, step: number, start: number) {
  const tone = scale[(step + 5) % 5] + 12 * Math.floor(step / 5)
  const string = Float32Array.from({ length: Math.round(rate / (330 * 2 ** (tone / 12))) }, () => Math.random() - 0.5)
  for (let at = 0; at < rate * 2; at++) {
    const place = at % string.length
    samples[(start + at) % samples.length] += string[place] * 0.5
    string[place] = (string[place] + string[(place + 1) % string.length]) * 0.498
  }
}

/** Returns a WAV file with one channel and one byte per sample. */
function wave(samples: Float32Array) {
  const [riff, kind, format, data] = [0x46464952, 0x45564157, 0x20746d66, 0x61746164]
  const { length } = samples
  const head = Uint32Array.of(riff, length + 36, kind, format, 16, 0x10001, rate, rate, 0x80001, data, length)
  return new Blob([head, Uint8Array.from(samples, (sample) => 128 + 100 * Math.max(-1, Math.min(1, sample)))])
}
