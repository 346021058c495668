/*
 * Lists four pages of the site for sitePages, each with its path, texts, loader and hints such as
 * keywords and change rate. One entry passes through recordPages first and is spread into the same
 * list; the others stand in it directly. Texts are functions of t, and a page component is
 * imported only when open is called, so loading this list pulls in none of them.
 */
import { recordPages, sitePages } from '~/modules/site/services/sitePage'

export default sitePages([
  ...recordPages([
    {
      path: '/platform',
      describe: (t) => ({
        title: t('site:platform.title', 'All products under one roof'),
        description: t('site:platform.text', 'Each does one job well. What they share is kept once.'),
      }),
      open: () => import('./PlatformPage').then((file) => <file.PlatformPage />),
      group: 'Pages',
      keywords: 'products industries trades',
      changes: 'monthly',
      priority: 0.8,
    },
  ]),
  {
    path: '/integrations',
    describe: (t) => ({
      title: t('site:integrations.title', 'Keep what works for you'),
      description: t(
        'site:integrations.text',
        'Mail, files, banks and payments come in from the services that you have.',
      ),
    }),
    open: () => import('./IntegrationsPage').then((file) => <file.IntegrationsPage />),
    group: 'Pages',
    keywords: 'connect api import interface',
    changes: 'monthly',
    priority: 0.6,
  },
  {
    path: '/security',
    describe: (t) => ({
      title: t('site:pages.security.title', 'Trusted with your company'),
      description: t('site:pages.security.text', 'What keeps your data yours, in plain words.'),
    }),
    // The import resolves to the whole module, so the component is picked by its export name.
    // Renaming SecurityPage in its file means renaming it here as well.
    open: () => import('./SecurityPage').then((file) => <file.SecurityPage />),
    group: 'Pages',
    keywords: 'privacy data protection gdpr dsgvo rgpd cookies encryption authenticator passkey factor',
    changes: 'monthly',
    priority: 0.6,
  },
  {
    path: '/about',
    describe: (t) => ({
      title: t('site:pages.about.title', 'Why we make this'),
      description: t('site:pages.about.text', 'A company is one thing. Its software should be, too.'),
    }),
    open: () => import('./AboutPage').then((file) => <file.AboutPage />),
    group: 'Pages',
    keywords: 'company who',
    changes: 'yearly',
  },
])
