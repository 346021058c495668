import { createRoot, hydrateRoot } from 'react-dom/client'
import { installDomMutationGuards } from '~/packages/core/boot/domMutationGuards'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { translations } from '~/packages/core/translations'
import { partAddress } from '~/modules/site/services/languages'
import { applySiteLanguage } from '~/modules/site/services/loadSiteBundle'
import { openPage } from '~/modules/site/services/SiteApplication'
import { siteSettings } from '~/modules/site/services/siteSettings'
import { SiteRoot } from './SiteRoot'
import './site.css'

installDomMutationGuards()

async function start() {
  const { pathname } = location
  // Where the bare address is the website, members go on to their work.
  if (pathname === '/' && hasLikelySession()) return location.replace('/home')
  const { language } = partAddress(pathname)
  const [first] = await Promise.all([loadWithRetry(() => openPage(pathname)), applySiteLanguage(language)])
  const root = document.getElementById('root')!
  // What the build has written stays, as long as its words are here, too.
  const isWritten = root.firstElementChild !== null && translations.language === language
  if (isWritten) hydrateRoot(root, <SiteRoot first={first} />)
  else createRoot(root).render(<SiteRoot first={first} />)
  if (siteSettings.chatWorkspace) await import('./offerChat').then((file) => file.offerChat())
}

void start()
