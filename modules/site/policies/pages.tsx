/*
 * Lists the three policies, which share one page component and differ in their texts, sections and
 * keywords. Each text function is used twice: for the entry in the list and, through `open`, for
 * the top of the page.
 */
import { sitePages } from '~/modules/site/services/sitePage'
import type { Translate } from '~/packages/core/translations'

const terms = (t: Translate) => ({
  title: t('site:pages.terms.title', 'Terms of service'),
  description: t('site:pages.terms.text', 'What we promise you, and what we ask of you.'),
})
const privacy = (t: Translate) => ({
  title: t('site:pages.privacy.title', 'Privacy policy'),
  description: t('site:pages.privacy.text', 'What the product stores, for how long, and who else gets what.'),
})
const cookies = (t: Translate) => ({
  title: t('site:pages.cookies.title', 'Cookies'),
  description: t('site:pages.cookies.text', 'What the pages keep in your browser, and why.'),
})

/**
 * Calling this imports nothing yet; it returns the function that does so when the page is opened.
 * `typeof terms` fits all three text functions, as they have the same shape.
 */
const open = (describe: typeof terms, name: 'terms' | 'privacy' | 'cookies') => async () => {
  // Component and texts load at the same time, and `name` then picks the sections: `privacy` takes
  // `policies.privacy`.
  const [{ PolicyPage }, policies] = await Promise.all([import('./PolicyPage'), import('./policies')])
  return <PolicyPage describe={describe} sections={policies[name]} />
}

export default sitePages([
  {
    path: '/terms',
    describe: terms,
    open: open(terms, 'terms'),
    group: 'Pages',
    keywords: 'conditions legal agreement rules',
    changes: 'yearly',
  },
  {
    path: '/privacy',
    describe: privacy,
    open: open(privacy, 'privacy'),
    group: 'Pages',
    keywords: 'gdpr personal data delete account legal',
    changes: 'yearly',
  },
  {
    path: '/cookie-policy',
    describe: cookies,
    open: open(cookies, 'cookies'),
    group: 'Pages',
    keywords: 'browser storage consent legal',
    changes: 'yearly',
  },
])
