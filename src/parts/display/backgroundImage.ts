/** The CSS value for a background picture, whose address may contain any character. Undefined without an address. */
export const backgroundImage = (address?: string) => (address ? `url(${JSON.stringify(address)})` : undefined)
