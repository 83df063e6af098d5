/** Escapes text for HTML and SVG. Control characters become spaces, because SVG doesn't allow them. */
export const escapeHtml = (text: string) =>
  text.replace(/[^\P{Cc}\n]|[\uFFFE\uFFFF]/gu, ' ').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
