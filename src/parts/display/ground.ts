/** A picture that lies behind something, as styles take it: any sign may be in its address. Nothing without one. */
export const ground = (address?: string) => (address ? `url(${JSON.stringify(address)})` : undefined)
