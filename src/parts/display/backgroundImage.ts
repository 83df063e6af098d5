/** Returns the CSS value for a background picture. The address may contain any character. */
export const backgroundImage = (address?: string) => (address ? `url(${JSON.stringify(address)})` : undefined)
