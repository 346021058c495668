import { type RefObject, useEffect, useState } from 'react'
import type { Sheet } from './sectionPages'
import { PageSheet } from './PageSheet'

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

/** The paper below the text. */
export function PageSheets(props: Props) {
  const { sheets, width: widest, name } = props
  return (
    <div aria-hidden className="absolute inset-x-0 top-0 select-none">
      {useSheetsInView(props).map((index) => {
        const sheet = sheets[index]
        if (!sheet) return null
        const left = (widest - sheet.pages.width) / 2
        return (
          <PageSheet key={index} page={index + 1} pages={sheets.length} top={sheet.top} {...{ sheet, name, left }} />
        )
      })}
    </div>
  )
}
