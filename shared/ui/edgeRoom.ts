/** How near menus come to the edges of the window. On a phone these begin beside its bars, which the body keeps clear of. */
export function edgeRoom() {
  // The website is also drawn without a browser.
  if (!globalThis.document) return 8
  const { paddingTop, paddingBottom } = getComputedStyle(document.body)
  const inset = (padding: string) => 8 + (Number.parseFloat(padding) || 0)
  return { top: inset(paddingTop), bottom: inset(paddingBottom), left: 8, right: 8 }
}
