export function EmbeddedDesign() {
  return null
}
