import { newText } from '~/modules/canvas/tools/newElements'
import { usualFamilies } from '~/modules/canvas/text/textKinds'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { translations } from '~/packages/core/translations'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { closestFontWeight } from '~/shared/fonts/fontWeights'

type Looks = { color?: string; fonts?: { heading?: string; body?: string } }

/** The first page of a presentation, in the colour and the typefaces of the brand. Its words wait to be written. */
export function titlePage(page: DesignPage, { color = '#ffffff', fonts }: Looks): DesignPage {
  const { width, height } = page
  const fill = readableOn(color)
  const line = (hint: string, family: string, weight: string, share: number, y: number): CanvasElement => {
    const fontWeight = closestFontWeight(family, weight)
    const place = { x: Math.round(width * 0.08), y: Math.round(height * y), width: Math.round(width * 0.84) }
    const look = { ...newText({ x: 0, y: 0, width, height }, '', share), fontFamily: family, fontWeight, fill }
    return { ...look, ...place, id: crypto.randomUUID(), name: hint, hint }
  }
  const { t } = translations
  return {
    ...page,
    background: { ...page.background, type: 'color', color },
    // A title of three lines has room above what stands at the foot.
    elements: [
      line(t('editor:titlePage.title', 'Title'), fonts?.heading ?? usualFamilies.heading, '700', 0.12, 0.36),
      line(t('editor:titlePage.subtitle', 'Subtitle'), fonts?.body ?? usualFamilies.body, '400', 0.045, 0.84),
    ],
  }
}
