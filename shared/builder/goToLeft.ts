import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { BuilderSide } from './pages/openPages'
import { samplesLeft } from './samplesLeft'

const pause = 150

/** Chooses the part by its place among all that is left on the page, as soon as the page stands. */
export function goToLeft(pages: BuilderSide, at: number, tries = 100): void {
  const builder = pages.builder.get()
  const body = builder?.getWrapper()?.getEl()
  const element = body && samplesLeft(body)[at]?.element
  const part = element && builder?.Components.getById(element.id)
  if (part) {
    builder?.select(part)
    element.scrollIntoView({ block: 'center' })
  } else if (tries > 0) setTimeout(() => goToLeft(pages, at, tries - 1), pause)
}

/** The end of an address that leads to such a part. */
export const leftAddress = (at: number, page = ''): string =>
  `&left=${at}${page && `&page=${encodeURIComponent(page)}`}`

/** Goes where the address of the editor leads, once. */
export function useLeftOfAddress(pages: BuilderSide): void {
  const [search] = useSearchParams()
  const [asked] = useState(() => ({ left: search.get('left'), page: search.get('page') }))
  useEffect(() => {
    if (asked.left === null) return
    if (asked.page) pages.show(asked.page)
    goToLeft(pages, Number(asked.left))
  }, [asked, pages])
}
