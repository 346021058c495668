/*
 * Asks for the name of a Google font, looks up its faces and hands the result to `onFont` before
 * closing. An unknown name or a failed lookup leaves the dialog open with a message at the field,
 * so the name can be corrected and tried again.
 */
import { useState } from 'react'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalFont } from '~/packages/core/portals/portal'
import { fetchGoogleFontFaces } from '~/shared/fonts/googleFonts'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

/** What pages are written with; further weights would only make them heavier. */
const weights = [400, 500, 600, 700]

/** Finds a web font by its name. */
export function WebFontDialog({ onFont, onClose }: { onFont: (font: PortalFont) => void; onClose: () => void }) {
  const { t } = useTranslation('portals')
  const [typed, setTyped] = useState('')
  const [problem, setProblem] = useState<string>()
  const [isBusy, setBusy] = useState(false)

  async function addGoogleFont(name = typed) {
    // Outer spaces go and inner runs become one: '  Work   Sans ' is looked up as 'Work Sans'. A
    // blank name ends here without a request.
    const family = name.trim().replace(/\s+/g, ' ')
    if (!family) return
    setBusy(true)
    setProblem(undefined)
    try {
      const faces = await fetchGoogleFontFaces(family)
      if (faces.length === 0) {
        setProblem(t('builder.googleFontNotFound', 'No Google Font found with that name.'))
        return
      }
      // A family that `documentFonts` lists is matched without regard to case, takes the spelling
      // of that list and is handed on without variants.
      const known = documentFonts.find((one) => one.toLowerCase() === family.toLowerCase())
      const variants = faces.filter(({ weight }) => weights.includes(weight))
      // A family with none of the four weights keeps all its faces: one that comes only in 300
      // would otherwise be handed on with an empty list.
      const kept = (variants.length > 0 ? variants : faces).map(({ weight, style, url }) => ({ weight, style, url }))
      onFont(known ? { family: known, source: 'google' } : { family, source: 'google', variants: kept })
      onClose()
    } catch {
      setProblem(t('builder.googleFontLookupFailed', 'Could not load that Google Font right now.'))
    } finally {
      // Runs after the early return for an unknown font, too, so the button never stays busy.
      setBusy(false)
    }
  }
  return (
    <Dialog
      size="sm"
      title={t('builder.addWebFont', 'Add a web font')}
      onClose={onClose}
      action={{ label: t('builder.take', 'Add'), loading: isBusy, onClick: () => void addGoogleFont() }}
    >
      <TextField
        label={t('builder.webFontName', 'Name of the web font')}
        placeholder="Work Sans"
        maxLength={100}
        autoComplete="off"
        value={typed}
        problem={problem}
        onChange={(next) => {
          setTyped(next)
          // The message was about the former name, so it goes with the first change.
          setProblem(undefined)
        }}
      />
    </Dialog>
  )
}
