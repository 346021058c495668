import { familyFromPostScriptName, withoutTag } from '~/packages/core/documents/fontNames'
import { loadFontFace } from './fontLoading'
import { inferDescriptor } from './FontRegistry'
import { fetchGoogleFontFaces } from './googleFonts'

/**
 * Shows texts in a typeface whose name also says its form, as "Lora-BoldItalic" in old designs, in that form of the web font of
 * its family. Nothing where no service has it.
 */
export async function restoreStyleSuffixAlias(name: string): Promise<{ aliased: true } | undefined> {
  const base = familyFromPostScriptName(withoutTag(name))
  if (!name.includes('-') || base === name) return undefined
  try {
    const { weight, style } = inferDescriptor('', name)
    const slant = style === 'normal' ? 'normal' : 'italic'
    const faces = await fetchGoogleFontFaces(base)
    const slanted = faces.filter((face) => face.style === slant)
    const [face] = (slanted.length > 0 ? slanted : faces).toSorted(
      (one, other) => Math.abs(one.weight - weight) - Math.abs(other.weight - weight),
    )
    if (!face) return undefined
    await loadFontFace(name, face.url, { weight: String(face.weight), style: face.style })
    return { aliased: true }
  } catch (error) {
    console.warn(`[legacyFontRestore] style-suffix alias failed for "${name}":`, error)
    return undefined
  }
}
