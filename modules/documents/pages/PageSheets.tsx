import { type RefObject, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { type DocumentPageSettings, marginParts } from '~/modules/documents/services/pageSettings'
import { type PageGeometry, sheetTop } from './pageGeometry'

type Props = {
  geometry: PageGeometry
  settings: DocumentPageSettings
  count: number
  /** Of the document: headers may show it. */
  name: string
  zoom: number
  scroller: RefObject<HTMLElement | null>
}

/** The sheets in view, of however many there are. */
function useSheetsInView({ geometry, count, zoom, scroller }: Props): number[] {
  const [[first, last], setRange] = useState([0, 1])
  useEffect(() => {
    const box = scroller.current
    if (!box) return undefined
    const pitch = sheetTop(geometry, 1) * zoom
    const look = () => {
      const start = Math.max(0, Math.floor(box.scrollTop / pitch) - 1)
      const end = Math.ceil((box.scrollTop + box.clientHeight) / pitch)
      setRange((before) => (before[0] === start && before[1] === end ? before : [start, end]))
    }
    const sizes = new ResizeObserver(look)
    sizes.observe(box)
    box.addEventListener('scroll', look, { passive: true })
    return () => {
      sizes.disconnect()
      box.removeEventListener('scroll', look)
    }
  }, [geometry, zoom, scroller])
  return Array.from({ length: Math.max(0, Math.min(count - 1, last) - first + 1) }, (_, at) => first + at)
}

/** The paper below the text, with what stands in its margins. */
export function PageSheets(props: Props) {
  const { geometry, settings, count, name } = props
  const { i18n } = useTranslation()
  const { width, height, top, bottom, left, right } = geometry
  const line = (place: 'header' | 'footer', page: number) => {
    const parts = marginParts(settings, place, { title: name, page, pages: count, language: i18n.language })
    if (!parts.some(Boolean)) return null
    const edge = place === 'header' ? { top: top / 2 - 8 } : { bottom: bottom / 2 - 8 }
    return (
      <div
        className="absolute flex justify-between gap-4 text-[12px]/4 text-[#535a6a]"
        style={{ insetInline: `${left}px ${right}px`, ...edge }}
      >
        {parts.map((text, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- start, middle and end
          <span key={index}>{text}</span>
        ))}
      </div>
    )
  }
  const { pageBorderStyle, pageBorderWidth, pageBorderColor, watermarkText, watermarkOpacity } = settings
  return (
    <div aria-hidden className="absolute inset-x-0 top-0 select-none">
      {useSheetsInView(props).map((index) => (
        <div
          key={index}
          className="absolute overflow-hidden shadow-[0_0_0_1px_rgb(0_0_0/8%),0_1px_3px_rgb(0_0_0/10%)]"
          style={{ top: sheetTop(geometry, index), width, height, background: settings.pageColor || '#ffffff' }}
        >
          {pageBorderStyle !== 'none' && (
            <div className="absolute inset-6" style={{ border: `${pageBorderWidth}px solid ${pageBorderColor}` }} />
          )}
          {watermarkText && (
            <div
              className="absolute inset-0 flex -rotate-45 items-center justify-center text-[96px] font-semibold text-[#121a2b]"
              style={{ opacity: watermarkOpacity }}
            >
              {watermarkText}
            </div>
          )}
          {line('header', index + 1)}
          {line('footer', index + 1)}
        </div>
      ))}
    </div>
  )
}
