import { sitePages } from '~/modules/site/services/sitePage'

export default sitePages([
  {
    path: '/contact',
    describe: (t) => ({
      title: t('site:pages.contact.title', 'Write to us'),
      description: t('site:pages.contact.text', 'A question, a problem or an idea: a person reads it.'),
    }),
    open: () => import('./ContactPage').then((file) => <file.ContactPage />),
    group: 'Pages',
    keywords: 'support mail help',
    changes: 'yearly',
  },
  {
    path: '/demo',
    describe: (t) => ({
      title: t('site:pages.demo.title', 'See it with one of us'),
      description: t('site:pages.demo.text', 'Say what you do, and we show you the parts that matter to you.'),
    }),
    open: () => import('./DemoPage').then((file) => <file.DemoPage />),
    group: 'Pages',
    keywords: 'demo presentation appointment',
    changes: 'yearly',
    priority: 0.7,
  },
  {
    path: '/roi',
    describe: (t) => ({
      title: t('site:roi.title', 'What would you save?'),
      description: t('site:roi.text', 'A short report on how to work it out, with your own figures.'),
    }),
    open: () => import('./SavingsPage').then((file) => <file.SavingsPage />),
    group: 'Pages',
    keywords: 'roi savings report price costs',
    changes: 'yearly',
  },
])
