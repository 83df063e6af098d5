/** The Base64 form of a text's UTF-8 bytes. */
export const toBase64 = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))

/** Records and lists as the server takes them within a text. */
export const toBase64Json = (value: unknown) => toBase64(JSON.stringify(value))

/** The text that `toBase64` was given. Throws for anything else. */
export const fromBase64 = (base64: string) =>
  new TextDecoder().decode(Uint8Array.from(atob(base64), (byte) => byte.charCodeAt(0)))
