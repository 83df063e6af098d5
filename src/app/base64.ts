/** Encodes the text as UTF-8 first, because `btoa` accepts only Latin-1 characters. */
export const toBase64 = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))

/** In some request fields, the server expects records and lists in this format. */
export const toBase64Json = (value: unknown) => toBase64(JSON.stringify(value))

/** Throws if the text isn't valid Base64. */
export const fromBase64 = (base64: string) =>
  new TextDecoder().decode(Uint8Array.from(atob(base64), (byte) => byte.charCodeAt(0)))
