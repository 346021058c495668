/*
 * Writes the style rules for the headline and body fonts into the page, and links a stylesheet for
 * those whose family is in `documentFonts`.
 */
import { documentFonts, fontStylesheet } from '~/packages/core/documents/webFonts'
import type { PortalFont } from '~/packages/core/portals/portal'
import { fontRules } from './portalLook'

/** Loads the typefaces of a portal, and lets it wear them. */
export function PortalFontStyles({ headlineFont, bodyFont }: { headlineFont?: PortalFont; bodyFont?: PortalFont }) {
  const rules = fontRules(headlineFont, bodyFont)
  // Other families and missing fonts drop out here. When both fonts are the same family, the `Set`
  // below leaves one link.
  const served = [headlineFont, bodyFont].flatMap((font) =>
    font && documentFonts.includes(font.family) ? fontStylesheet(font.family) : [],
  )
  return (
    <>
      {[...new Set(served)].map((sheet) => (
        <link key={sheet} rel="stylesheet" href={sheet} />
      ))}
      {rules && <style>{rules}</style>}
    </>
  )
}
