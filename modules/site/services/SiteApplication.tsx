/*
 * Keeps one page of the website open and exchanges it without loading the document again. The
 * first page comes in ready; after that navigate and the back and forward buttons both go through
 * show, which has openPage load the next one and puts it into state. Effects then set scroll
 * position, focus and head. Two refs steer this without a new render: latest tells which request
 * is the newest, and isNew whether the page was navigated to or returned to. What is drawn inside
 * gets navigate and openSearch through SitePlace.
 */
import { LucideProvider } from 'lucide-react'
import { Suspense, useEffect, useLayoutEffect, useRef, useState, type ReactElement } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { detectSiteHost } from '~/packages/core/hosts/detectSiteHost'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useShortcut } from '~/shared/ui/useShortcut'
import { findPage, type SiteAddress } from './allPages'
import { SiteFrame } from './frame/SiteFrame'
import { LanguageRoute } from './LanguageRoute'
import { headOf, showHead } from './pageHead'
import { readSiteHost } from './siteHost'
import { SitePlace } from './SitePlace'
import { UnknownSitePage } from './UnknownSitePage'

const SiteSearchDialog = lazyPart(() =>
  import('~/modules/site/search/SiteSearchDialog').then((file) => file.SiteSearchDialog),
)

export type OpenedPage = SiteAddress & { body: ReactElement }

/** A page with all that it needs to be drawn at once. */
export async function openPage(pathname: string): Promise<OpenedPage> {
  const address = findPage(pathname)
  // The path /vs/abc gives 'abc'. With /vs/abc/def nothing matches, and the empty list leaves
  // competitor undefined. This comes before address.page is looked at, so the redirect wins over a
  // page with the same path.
  const [, competitor] = /^\/vs\/([^/]+)$/.exec(address.path) ?? []
  if (competitor) {
    const { LegacyCompetitorRedirect } = await import('~/modules/site/compare/LegacyCompetitorRedirect')
    return { ...address, body: <LegacyCompetitorRedirect competitor={competitor} /> }
  }
  return { ...address, body: address.page ? await address.page.open(address.language) : <UnknownSitePage /> }
}

/** Where the reader goes on: at the place that the address names, else at the top. */
function showPlace(main: HTMLElement | null): void {
  // Without a hash the id is empty, no element is found, and the page begins at the top. The hash
  // is decoded because browsers keep letters such as ä percent-encoded in it, while the id has
  // them plain.
  const place = document.getElementById(decodeURIComponent(location.hash.slice(1)))
  if (place) place.scrollIntoView()
  else scrollTo(0, 0)
  // The focus moves to the new page for keyboards and screen readers; preventScroll keeps it from
  // undoing the position just set.
  main?.focus({ preventScroll: true })
}

/** The pages of the website: the first one, and those that are opened from it. */
export function SiteApplication({ first }: { first: OpenedPage }) {
  const [opened, setOpened] = useState(first)
  const main = useRef<HTMLElement>(null)
  const latest = useRef(0)
  const isNew = useRef(false)
  const { t } = useTranslation('site')
  const [isSearching, setSearching] = useState(false)
  const openSearch = () => setSearching(true)
  useShortcut('⌘K', openSearch)

  // Answers true only if the page could not be loaded and no other was asked for since; the caller
  // then lets the browser load the document. keep writes the address into the history. It is
  // missing after popstate, where the browser has changed the address already.
  const show = async (pathname: string, keep?: () => void) => {
    // With two quick clicks the first gets 1 and the second 2. If the first page arrives last, 1
    // is no longer the latest, and it is dropped before it touches history or state.
    const turn = ++latest.current
    const next = await openPage(pathname).catch(() => undefined)
    if (turn !== latest.current) return false
    if (!next) return true
    // Must run before setOpened: showPlace reads location.hash, which has to be that of the new
    // address by then.
    keep?.()
    isNew.current = keep !== undefined
    setOpened(next)
    return false
  }
  const navigate = (address: string, { replace = false } = {}) => {
    const { pathname } = new URL(address, location.href)
    const keep = () => (replace ? history.replaceState(null, '', address) : history.pushState(null, '', address))
    // A newer release may have taken the part away: the document then brings its own.
    void show(pathname, keep).then((isMissing) => isMissing && location.assign(address))
  }

  useEffect(() => {
    const follow = () => void show(location.pathname).then((isMissing) => isMissing && location.reload())
    addEventListener('popstate', follow)
    return () => removeEventListener('popstate', follow)
  }, [])
  useLayoutEffect(() => {
    // False for the first page and after back or forward, where the scroll position is left to the
    // browser. As a layout effect it runs before painting, so a new page is not seen at the old
    // position first.
    if (isNew.current) showPlace(main.current)
  }, [opened])
  // The texts change once those of another language are here.
  useEffect(() => {
    // The host that is detected at once gives a head without waiting, and the one that is read
    // afterwards replaces it. This flag stops a late answer from putting the head of a page
    // already left over that of the next.
    let isOpen = true
    showHead(headOf(opened, detectSiteHost()))
    void readSiteHost().then((host) => isOpen && showHead(headOf(opened, host)))
    return () => {
      isOpen = false
    }
  }, [opened, t])

  const { language, path, body } = opened
  return (
    <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
      <SitePlace value={{ language, path, navigate, openSearch }}>
        <LanguageRoute>
          <SiteFrame main={main}>{body}</SiteFrame>
          {isSearching && (
            <Suspense fallback={null}>
              <SiteSearchDialog open onOpenChange={setSearching} />
            </Suspense>
          )}
        </LanguageRoute>
      </SitePlace>
    </LucideProvider>
  )
}
