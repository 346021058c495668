/*
 * Lists the page of the finder under `/everything`; its code is imported only when `open` is
 * called.
 */
import { recordPages } from '~/modules/site/services/sitePage'

export default recordPages([
  {
    path: '/everything',
    describe: (t) => ({
      title: t('site:pages.everything.title', 'Can it do that?'),
      description: t('site:pages.everything.text', 'Ask in your own words, and see which product does it.'),
    }),
    open: () => import('./EverythingPage').then((file) => <file.EverythingPage />),
    group: 'Pages',
    keywords: 'features functions wish',
    changes: 'monthly',
    priority: 0.7,
  },
])
