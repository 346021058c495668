/*
 * Offers one button for each kind of text and adds such a text to the page on a click. The buttons
 * are drawn in the brand's typefaces, which an effect loads as soon as the brand is known. The
 * look of a new text is worked out at the click, from the page as it is then.
 */
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { closestFontWeight } from '~/shared/fonts/fontWeights'
import { textKinds, usualFamilies } from '~/modules/canvas/text/textKinds'
import { newText, roomFor } from '~/modules/canvas/tools/newElements'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { fontStack } from '~/packages/core/documents/webFonts'

/** New texts in the typefaces of the brand. */
export function TextKinds() {
  const { t } = useTranslation('editor')
  const { addToWrite, pageBox, effectiveWorkspaceId } = useCanvasEditor()
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  useEffect(() => {
    // Roles without a typeface are skipped. Nothing waits for the loading, so the buttons can be
    // used meanwhile.
    for (const family of Object.values(brand?.roles ?? {})) if (family) void ensureFontLoaded(family, brand?.files)
  }, [brand])
  return (
    <div className="grid gap-2">
      {textKinds.map(({ id, label, name, share, weight, role, look }) => {
        // Undefined until the brand is loaded, and for a role that it leaves open.
        const family = brand?.roles[role]
        return (
          <button
            key={id}
            type="button"
            onClick={() => {
              const page = pageBox()
              // The type is taken out because addToWrite is given it as its first argument.
              const { type: _, ...fields } = newText(page, t(name.key, name.english), share)
              // The brand comes first, then the usual typeface for headings; other roles keep what
              // newText chose.
              const fontFamily = family ?? (role === 'heading' ? usualFamilies.heading : fields.fontFamily)
              // Depends on the typeface, so it has to come after it.
              const fontWeight = closestFontWeight(fontFamily ?? '', weight)
              // What is written is longer than the name of its kind, and its words stay whole.
              const width = Math.round(roomFor(page))
              const textAlign = id === 'body' ? 'left' : 'center'
              addToWrite('text', { ...fields, fontFamily, fontWeight, width, textAlign })
            }}
            style={family ? { fontFamily: fontStack([family]) } : undefined}
            className={`flex min-h-11 items-center rounded-md border bg-card px-3 text-start hover:bg-hover ${look}`}
          >
            {t(label.key, label.english)}
          </button>
        )
      })}
    </div>
  )
}
