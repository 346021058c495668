import { useEffect, useEffectEvent, type ReactNode } from 'react'
import { firstLanguage, isSiteLanguage, localizedPath, rememberSiteLanguage } from './languages'
import { applySiteLanguage, goOnIn, loadControlTexts } from './loadSiteBundle'
import { useSitePlace } from './SitePlace'

/** Stands around every page: the words follow its address, and a first visit the language of the browser. */
export function LanguageRoute({ children }: { children: ReactNode }) {
  const { language, navigate } = useSitePlace()
  const arrive = useEffectEvent(() => {
    const found = firstLanguage(location.pathname, navigator.language)
    if (!found) return
    rememberSiteLanguage(found)
    navigate(localizedPath('/', found), { replace: true })
  })
  useEffect(() => arrive(), [])
  useEffect(() => {
    void applySiteLanguage(language)
    // Without them they speak English.
    void loadControlTexts(language).catch(() => undefined)
    const [, named] = location.pathname.split('/')
    if (isSiteLanguage(named)) rememberSiteLanguage(named)
    // English pages are also for those who find none in their language.
    if (language !== 'en') goOnIn(language)
  }, [language])
  return children
}
