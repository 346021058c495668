import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { type PageEditor, usePageEditor } from './pageEditor'
import { samplesLeft } from './samplesLeft'

const pause = 150

/** Chooses the part by its place among all that is left on the page, as soon as the page stands. */
export function goToLeft(editor: Pick<PageEditor, 'pages' | 'view' | 'kind'>, at: number, tries = 100): void {
  const builder = editor.pages.builder.get()
  const body = builder?.getWrapper()?.getEl()
  const { element, kind } = (body && samplesLeft(body, editor.kind === 'newsletter')[at]) ?? {}
  const part = element && builder?.Components.getById(element.id)
  if (element && part) {
    if (kind === 'link') editor.view.asked.set(part.getId())
    builder?.select(part)
    element.scrollIntoView({ block: 'center' })
  } else if (tries > 0) setTimeout(() => goToLeft(editor, at, tries - 1), pause)
}

/** The end of an address that leads to such a part. */
export const leftAddress = (at: number, page = ''): string =>
  `&left=${at}${page && `&page=${encodeURIComponent(page)}`}`

/** Goes where the address of the editor leads, once. */
export function useLeftOfAddress(): void {
  const { pages, view, kind } = usePageEditor()
  const [search] = useSearchParams()
  const [asked] = useState(() => ({ left: search.get('left'), page: search.get('page') }))
  useEffect(() => {
    if (asked.left === null) return
    if (asked.page) pages.show(asked.page)
    goToLeft({ pages, view, kind }, Number(asked.left))
  }, [asked, pages, view, kind])
}
