import { useMemo } from 'react'
import { fontStylesheet } from '~/packages/core/documents/webFonts'
import { withStills } from '~/shared/builder/films'
import { loadFontStylesheet } from '~/shared/fonts/fontLoading'
import { offerVisitorFonts } from '~/shared/fonts/visitorFonts'

type Props = {
  title: string
  /** A whole document, without anything that would run. */
  document: string
  /** Of all pages that a link may lead to. */
  slugs: string[]
  onPage: (slug: string) => void
}

/** A page that people read and click through. Nothing in it runs; links to elsewhere open beside it. */
export function PageForVisitors({ title, document: page, slugs, onPage }: Props) {
  const shown = useMemo(() => withStills(page), [page])
  const follow = (event: MouseEvent) => {
    const link = (event.target as Element | null)?.closest?.('a[href]')
    const address = link?.getAttribute('href') ?? ''
    // Places on the page are found by the browser.
    if (!link || address.startsWith('#')) return
    const slug = /^\/([^/?#]*)\/?(?:[?#].*)?$/.exec(address)?.[1]
    event.preventDefault()
    if (slug !== undefined) {
      if (slugs.includes(slug)) onPage(slug)
    } else if (/^(mailto|tel):/i.test(address)) location.assign(address)
    else if (/^https?:/i.test(address)) open(address, '_blank', 'noopener')
  }
  return (
    <iframe
      title={title}
      sandbox="allow-same-origin allow-forms"
      srcDoc={shown}
      onLoad={({ currentTarget: { contentDocument: shownPage } }) => {
        if (!shownPage) return
        shownPage.addEventListener('click', follow)
        void loadFontStylesheet(fontStylesheet('Manrope'), shownPage)
        offerVisitorFonts(shownPage)
      }}
      className="min-h-0 w-full flex-1 bg-white"
    />
  )
}
