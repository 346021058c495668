import { typefaceOf } from '~/modules/exchange/services/importing/pdf/pdfTypeface'
import { replaceLayers } from '~/modules/photos/model/layerTree'
import type { PhotoLayer, TextData } from '~/modules/photos/model/photoLayer'
import { measuringContext } from '~/modules/photos/text/fitText'
import { nearestFamilies } from '~/packages/core/documents/fontNames'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { translations } from '~/packages/core/translations'
import { findWorkspaceFont } from '~/shared/fonts/resolveFallbackFont'

const sample = 'Handgloves 0123'

/** A device has a typeface if words look different in it, whatever stands behind it. */
function isOnDevice(family: string): boolean {
  const context = measuringContext()
  const widthIn = (stack: string) => {
    context.font = `48px ${stack}`
    return context.measureText(sample).width
  }
  const name = JSON.stringify(family)
  return ['monospace', 'serif'].some((behind) => widthIn(`${name}, ${behind}`) !== widthIn(behind))
}

const standIn = (family: string): string => {
  const nearest = nearestFamilies(family)
  if (nearest === 'monospace') return 'Courier New'
  return nearest.endsWith(', serif') ? 'Source Serif 4' : 'Golos Text'
}

/** Finds the typefaces that files name, and remembers those that nobody has. */
export function createTypefaces() {
  const missing = new Map<string, string>()
  const known = new Map<string, string>()
  function shown(family: string): string {
    const before = known.get(family)
    if (before) return before
    const isHere = documentFonts.includes(family) || findWorkspaceFont(family) !== null || isOnDevice(family)
    const face = isHere ? family : standIn(family)
    if (!isHere) missing.set(family, face)
    known.set(family, face)
    return face
  }
  const resolve = (name: string) => shown(typefaceOf({ name }).family)
  const inText = (data: TextData): TextData => ({
    ...data,
    fontFamily: resolve(data.fontFamily),
    ...(data.runs && {
      runs: data.runs.map((run) => ({ ...run, ...(run.fontFamily && { fontFamily: resolve(run.fontFamily) }) })),
    }),
  })
  return {
    /** All texts in typefaces that can be shown. */
    resolveAll: (layers: PhotoLayer[]): PhotoLayer[] =>
      replaceLayers(layers, (layer) => (layer.textData ? { ...layer, textData: inText(layer.textData) } : layer)),
    /** One sentence about all that are missing. */
    warnings(): string[] {
      const { t } = translations
      const names = Array.from(missing, ([font, face]) =>
        t('photos:import.fontAs', '{{font}} (shown in {{face}})', { font, face }),
      )
      const list = new Intl.ListFormat(translations.language, { type: 'unit' }).format(names)
      return names.length > 0 ? [t('photos:import.fonts', 'These fonts are missing here: {{list}}', { list })] : []
    },
  }
}
