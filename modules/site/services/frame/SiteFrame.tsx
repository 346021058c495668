/*
 * Puts the header above the content of a page and a footer with further links below it. The caller
 * owns the ref to the main element, which can take focus from code though the Tab key skips it.
 * The column is at least as high as the window and the main part takes up the spare room, so on a
 * short page the footer still stands at the bottom.
 */
import type { ReactNode, RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { SiteHeader } from './SiteHeader'
import { SiteMark } from './SiteMark'
import { VesselLight } from './Vessel'

/** What stands around every page of the website: a sheet on ink, as in the product. */
export function SiteFrame({ main, children }: { main: RefObject<HTMLElement | null>; children: ReactNode }) {
  const { t } = useTranslation('site')
  // Built on each render because the labels depend on the language. `as const` keeps each entry a
  // pair of path and label for the loop below, and the path is also the key, so none may occur
  // twice.
  const links = [
    ['/everything', t('footer.everything', 'Everything')],
    ['/integrations', t('footer.integrations', 'Integrations')],
    ['/security', t('footer.security', 'Security')],
    ['/blog', t('footer.blog', 'Blog')],
    ['/about', t('footer.about', 'About')],
    ['/contact', t('footer.contact', 'Contact')],
    ['/terms', t('footer.termsOfService', 'Terms')],
    ['/privacy', t('footer.privacyPolicy', 'Privacy')],
    ['/cookie-policy', t('footer.cookiePolicy', 'Cookies')],
  ] as const
  return (
    <div className="flex min-h-dvh flex-col bg-frame">
      <VesselLight />
      <SiteHeader />
      <main ref={main} tabIndex={-1} className="flex-1 overflow-clip rounded-xl bg-background outline-none">
        {children}
      </main>
      <footer className="on-ink site-edge flex flex-wrap items-center gap-x-6 gap-y-3 py-7 text-base">
        <SiteMark size={24} />
        <p className="flex-1 basis-60">{t('footer.sample', 'The screens show our sample company, Halden Ceramics.')}</p>
        <nav aria-label={t('footer.label', 'More pages')} className="flex flex-wrap gap-x-6 gap-y-2">
          {links.map(([to, label]) => (
            <SiteLink key={to} to={to} className="touch-target relative text-muted-foreground hover:text-foreground">
              {label}
            </SiteLink>
          ))}
        </nav>
      </footer>
    </div>
  )
}
