import { sitePages } from '~/modules/site/services/sitePage'

export default sitePages([
  {
    path: '/sitemap-preview',
    describe: (t) => ({ title: t('site:sitemap.pageTitle', 'Sitemap Preview'), description: '' }),
    open: () => import('./SitemapPreviewPage').then((file) => <file.SitemapPreviewPage />),
    isHidden: true,
  },
])
