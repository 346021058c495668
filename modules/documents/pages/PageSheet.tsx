import { useTranslation } from '~/packages/core/languages/useTranslation'
import { pageBorder } from '~/shared/writing/document/pageBorder'
import { marginTexts, pageFields, pageFieldValues } from '~/shared/writing/document/pageSettings'
import { MarginTexts } from '~/modules/documents/services/MarginTexts'
import type { Sheet } from './sectionPages'

type Props = {
  sheet: Sheet
  /** Counts from 1, whatever its header says. */
  page: number
  pages: number
  /** Of the document: headers may show it. */
  name: string
  left: number
  top: number
}

/** One piece of paper, with what stands in its margins. */
export function PageSheet({ sheet, page, pages: count, name, left, top }: Props) {
  const { i18n } = useTranslation()
  const { pages, number } = sheet
  const { width, height, settings } = pages
  const line = (place: 'header' | 'footer') => {
    const values = pageFieldValues({ title: name, page: number, pages: count, language: i18n.language })
    const texts = marginTexts(settings, place, page).map((text) =>
      text.replaceAll(pageFields, (_, field: string) => values[field.toLowerCase()] ?? ''),
    )
    if (!texts.some(Boolean)) return null
    const edge = place === 'header' ? { top: pages.top / 2 - 8 } : { bottom: pages.bottom / 2 - 8 }
    return (
      <div
        data-margin={place}
        className="absolute grid grid-cols-3 gap-4 text-[12px]/4 text-[#535a6a]"
        style={{ insetInline: `${pages.left}px ${pages.right}px`, ...edge }}
      >
        <MarginTexts texts={texts} />
      </div>
    )
  }
  return (
    <div
      className="absolute overflow-hidden shadow-[0_0_0_1px_rgb(0_0_0/8%),0_1px_3px_rgb(0_0_0/10%)]"
      style={{ top, left, width, height, background: settings.pageColor || '#ffffff' }}
    >
      {settings.pageBorderStyle !== 'none' && <div className="absolute inset-6" style={pageBorder(settings)} />}
      {settings.watermarkText && (
        <div
          data-turned="-45"
          className="absolute inset-0 flex -rotate-45 items-center justify-center text-center text-[96px] leading-none font-semibold text-[#121a2b]"
          style={{ opacity: settings.watermarkOpacity }}
        >
          {settings.watermarkText}
        </div>
      )}
      {line('header')}
      {line('footer')}
    </div>
  )
}
