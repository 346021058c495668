import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'

/** "210 × 297 mm · 2 pages" */
export function useTemplateFacts({ original, page_count }: Pick<CanvasTemplate, 'original' | 'page_count'>): string {
  const { t, i18n } = useTranslation('templates')
  // Without a mark between thousands, as sizes are written.
  const number = new Intl.NumberFormat(i18n.language, { maximumFractionDigits: 2, useGrouping: false })
  const size = `${number.format(original.width)} × ${number.format(original.height)} ${original.unit}`
  return `${size} · ${t('pages', { defaultValue_one: '{{count}} page', defaultValue_other: '{{count}} pages', count: page_count })}`
}
