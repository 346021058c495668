/*
 * Draws the bar that sticks to the top of the site, with its links, search, switches and the ways
 * into the app. Two facts from outside shape it: whether the element marked `data-main-action` is
 * on screen decides if the last link is muted or in the primary colour, and whether a session is
 * likely decides where it leads. Below the `lg` breakpoint the links and switches give way to a
 * button that mounts `SiteMenu`, which gets the same `links` and a callback that unmounts it
 * again.
 */
import { Menu, Search } from 'lucide-react'
import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SiteLink, useSitePlace } from '~/modules/site/services/SitePlace'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { LanguageSwitcher } from './LanguageSwitcher'
import { SiteMark } from './SiteMark'
import { ThemeToggle } from './ThemeToggle'
import { useHasSession } from './useHasSession'

/**
 * The module has a named export, so `then` hands on the component itself. While its code is on the
 * way, the `Suspense` below shows nothing in its place.
 */
const SiteMenu = lazyPart(() => import('./SiteMenu').then((file) => file.SiteMenu))

/** Whether the large button of the page is in view: there is one main button at a time. */
function useMainActionInView(): boolean {
  const { path } = useSitePlace()
  // Starts as true, so that the header's link is muted until the observer has reported. Starting
  // with false would briefly show two primary buttons on a page that has its own.
  const [isInView, setInView] = useState(true)
  // Runs again for each new path, because another page brings another button and the old element
  // may be gone.
  useEffect(() => {
    const action = document.querySelector('[data-main-action]')
    const watcher = new IntersectionObserver(([entry]) => setInView(entry?.isIntersecting === true))
    // What is on no page is never in view.
    watcher.observe(action ?? document.createElement('a'))
    return () => watcher.disconnect()
  }, [path])
  return isInView
}

export function SiteHeader() {
  const { t } = useTranslation('site')
  const { openSearch } = useSitePlace()
  const [isMenuOpen, setMenuOpen] = useState(false)
  const isQuiet = useMainActionInView()
  // False in the markup that the build writes, so "Sign in" and "Start free" stand there first and
  // give way in the browser if a session is found.
  const hasSession = useHasSession()
  // Built on each render because the labels depend on the language. `as const` keeps every entry a
  // pair, as `SiteMenu` requires; without it they would widen to arrays of any length.
  const links = [
    ['/platform', t('nav.product', 'Product')],
    ['/compare', t('nav.compare', 'Compare')],
    ['/enterprise', t('nav.enterprise', 'Enterprise')],
  ] as const
  return (
    <header className="on-ink site-edge sticky top-0 z-shell flex h-16 items-center gap-1">
      <SiteLink to="/" className="me-8 flex items-center gap-2.5">
        <SiteMark size={28} />
        <span className="site-name">Zorvex</span>
      </SiteLink>
      <nav aria-label={t('aria.mainNavigation', 'Main navigation')} className="flex gap-7 max-lg:hidden">
        {links.map(([to, label]) => (
          <SiteLink
            key={to}
            to={to}
            className="text-lg text-muted-foreground hover:text-foreground aria-[current=page]:text-foreground"
          >
            {label}
          </SiteLink>
        ))}
      </nav>
      <span className="flex-1" />
      <IconButton
        icon={Search}
        iconSize={18}
        size="lg"
        label={t('aria.search', 'Search')}
        shortcut="⌘K"
        onClick={openSearch}
      />
      <span className="flex items-center gap-1 max-lg:hidden">
        <LanguageSwitcher />
        <ThemeToggle />
        {!hasSession && (
          <a href="/auth/login" className="ms-2 rounded-md px-3 py-1.5 text-lg font-medium hover:bg-hover">
            {t('nav.signIn', 'Sign in')}
          </a>
        )}
        <a
          href={hasSession ? '/home' : '/auth/signup'}
          className={classes(
            'ms-1 flex h-9 items-center rounded-md px-4 text-lg font-medium',
            isQuiet ? 'bg-hover hover:bg-pressed' : 'bg-primary text-primary-foreground hover:bg-primary-hover',
          )}
        >
          {hasSession ? t('nav.open', 'Open Zorvex') : t('nav.startFree', 'Start free')}
        </a>
      </span>
      <span className="lg:hidden">
        <IconButton
          icon={Menu}
          iconSize={20}
          size="lg"
          label={t('aria.openMenu', 'Open menu')}
          onClick={() => setMenuOpen(true)}
        />
      </span>
      {isMenuOpen && (
        <Suspense fallback={null}>
          <SiteMenu links={links} onClose={() => setMenuOpen(false)} />
        </Suspense>
      )}
    </header>
  )
}
