/** A text for a drawing or a web page: whatever somebody has written stays text there. */
export const escapeHtml = (text: string) =>
  text.replace(/[^\P{Cc}\n]|[\uFFFE\uFFFF]/gu, ' ').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
