import { localText } from '~/packages/db/textStore'

/** Emptied when somebody signs out. */
const key = 'zorvex:brand_theme'
const id = 'brand-theme'

function paint(css: string): void {
  const style = document.getElementById(id) ?? document.head.appendChild(document.createElement('style'))
  style.id = id
  style.textContent = css
}

/** Gives the page the colours of a workspace, and keeps them for the next time it opens. */
export function showBrandStyles(css: string): void {
  paint(css)
  if (css) localText.set(key, css)
  else localText.remove(key)
}

/** Runs before anything is drawn, so that a page never flashes in other colours. */
export function restoreBrandStyles(): void {
  const css = localText.get(key)
  if (css) paint(css)
}
