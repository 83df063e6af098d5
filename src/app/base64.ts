/** The Base64 form of a text's UTF-8 bytes. */
export const toBase64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))
