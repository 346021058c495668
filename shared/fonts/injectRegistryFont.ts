import { getFontRegistry } from './FontRegistry'

type Reason =
  | 'no-document'
  | 'empty-fontId'
  | 'already-injected'
  | 'font-not-in-registry'
  | 'no-font-data'
  | 'style-tag-exists'
  | 'no-css'
type Result = { injected: boolean; bytes: number; reason?: Reason }

const injected = new Set<string>()
/** No font is smaller. */
const leastBytes = 16

/** Lets the texts of the page use a font of the registry. Says why where it does not. */
export function injectRegistryFont(fontId: string): Result {
  const not = (reason: Reason, bytes = 0): Result => ({ injected: false, bytes, reason })
  if (!globalThis.document) return not('no-document')
  const id = fontId.trim()
  if (!id) return not('empty-fontId')
  if (injected.has(id)) return not('already-injected')
  const registry = getFontRegistry()
  const font = registry.getFont(id)
  if (!font) return not('font-not-in-registry')
  const bytes = font.fontData?.length ?? 0
  if (bytes < leastBytes) return not('no-font-data', bytes)
  const elementId = `registry-font-${id.replace(/[^\w-]/g, '-')}`
  if (document.getElementById(elementId)) {
    injected.add(id)
    return not('style-tag-exists', bytes)
  }
  const css = registry.toCSSFontFace(id)
  if (!css) return not('no-css', bytes)
  const style = document.createElement('style')
  style.id = elementId
  style.dataset.veFont = id
  style.dataset.veWeight = String(font.descriptor.weight)
  style.dataset.veItalic = font.descriptor.style === 'normal' ? '0' : '1'
  style.textContent = css
  document.head.append(style)
  injected.add(id)
  return { injected: true, bytes }
}
