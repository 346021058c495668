import { type RefObject, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { marginTexts, pageFields, pageFieldValues } from '~/modules/documents/services/pageSettings'
import type { Sheet } from './pageGeometry'
import { pageBorder } from '~/modules/documents/services/pageBorder'

type Props = {
  sheets: Sheet[]
  /** The width of the widest sheet: the others stand in its middle. */
  width: number
  /** Of the document: headers may show it. */
  name: string
  zoom: number
  scroller: RefObject<HTMLElement | null>
}

/** The sheets in view, of however many there are. */
function useSheetsInView({ sheets, zoom, scroller }: Props): number[] {
  const [[first, last], setRange] = useState([0, 1])
  useEffect(() => {
    const box = scroller.current
    if (!box) return undefined
    const look = () => {
      const start = Math.max(0, sheets.findLastIndex(({ top }) => top * zoom <= box.scrollTop) - 1)
      const end = sheets.findLastIndex(({ top }) => top * zoom <= box.scrollTop + box.clientHeight)
      setRange((before) => (before[0] === start && before[1] === end ? before : [start, end]))
    }
    const sizes = new ResizeObserver(look)
    sizes.observe(box)
    box.addEventListener('scroll', look, { passive: true })
    return () => {
      sizes.disconnect()
      box.removeEventListener('scroll', look)
    }
  }, [sheets, zoom, scroller])
  return Array.from({ length: Math.max(0, Math.min(sheets.length - 1, last) - first + 1) }, (_, at) => first + at)
}

/** The paper below the text, with what stands in its margins. */
export function PageSheets(props: Props) {
  const { i18n } = useTranslation()
  const { sheets, width: widest, name } = props
  const line = (place: 'header' | 'footer', { pages, number }: Sheet, page: number) => {
    const values = pageFieldValues({ title: name, page: number, pages: sheets.length, language: i18n.language })
    const texts = marginTexts(pages.settings, place, page).map((text) =>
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
        {texts.map((text, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- start, middle and end
          <span key={index} className="nth-2:text-center nth-3:text-end">
            {text}
          </span>
        ))}
      </div>
    )
  }
  return (
    <div aria-hidden className="absolute inset-x-0 top-0 select-none">
      {useSheetsInView(props).map((index) => {
        const sheet = sheets[index]
        if (!sheet) return null
        const { width, height, settings } = sheet.pages
        return (
          <div
            key={index}
            className="absolute overflow-hidden shadow-[0_0_0_1px_rgb(0_0_0/8%),0_1px_3px_rgb(0_0_0/10%)]"
            style={{
              top: sheet.top,
              left: (widest - width) / 2,
              width,
              height,
              background: settings.pageColor || '#ffffff',
            }}
          >
            {settings.pageBorderStyle !== 'none' && <div className="absolute inset-6" style={pageBorder(settings)} />}
            {settings.watermarkText && (
              <div
                className="absolute inset-0 flex -rotate-45 items-center justify-center text-center text-[96px] leading-none font-semibold text-[#121a2b]"
                style={{ opacity: settings.watermarkOpacity }}
              >
                {settings.watermarkText}
              </div>
            )}
            {line('header', sheet, index + 1)}
            {line('footer', sheet, index + 1)}
          </div>
        )
      })}
    </div>
  )
}
