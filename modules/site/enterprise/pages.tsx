/*
 * Lists the two enterprise pages with their addresses, their texts and the code that opens them,
 * which is imported only when `open` is called.
 */
import { sitePages } from '~/modules/site/services/sitePage'

/**
 * The catalogue of the finder looks for `/enterprise` by its exact path and splits `keywords` at
 * the spaces, so a keyword has to be a single word.
 */
export default sitePages([
  {
    path: '/enterprise',
    describe: (t) => ({
      title: t('site:pages.enterprise.title', 'For large companies'),
      description: t('site:pages.enterprise.text', 'Several companies, thousands of people, and rules of your own.'),
    }),
    open: () => import('./EnterprisePage').then((file) => <file.EnterprisePage />),
    group: 'Pages',
    keywords: 'security large corporation sso',
    changes: 'monthly',
    priority: 0.7,
  },
  {
    path: '/enterprise/terms',
    describe: (t) => ({
      title: t('site:pages.enterpriseTerms.title', 'Master Software Agreement'),
      description: t('site:pages.enterpriseTerms.text', 'What we agree on with enterprises, to read and to download.'),
    }),
    open: () => import('./EnterpriseTermsPage').then((file) => <file.EnterpriseTermsPage />),
    group: 'Pages',
    keywords: 'terms contract legal msa conditions',
    changes: 'monthly',
  },
])
