/** Returns the address of a picture with a QR code. */
export const qrCodeUrl = (text: string) => `/pictures/code.svg?text=${encodeURIComponent(text)}`
