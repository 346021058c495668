/*
 * Lists the home page under `/`, with the title and description it is announced by.
 */
import { sitePages } from '~/modules/site/services/sitePage'

export default sitePages([
  {
    path: '/',
    describe: (t) => ({
      title: t('site:seo.homeTitle', 'Zorvex: one program for the whole company'),
      description: t(
        'site:seo.homeDescription',
        'Sales, invoices, design, mail, stock and payroll share the same customers, products and people.',
      ),
    }),
    // The page is imported on the first call, so this list stays small.
    open: () => import('./HomePage').then((file) => <file.HomePage />),
    group: 'Pages',
    changes: 'weekly',
    priority: 1,
    isInAllLanguages: true,
  },
])
