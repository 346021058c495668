/*
 * Registers the list of the blog and one page for each article. The page components load only when
 * opened, while the articles are imported at once, because their addresses must be known
 * beforehand.
 */
import { sitePages } from '~/modules/site/services/sitePage'
import { blogArticles } from './articles'

export default sitePages([
  {
    path: '/blog',
    describe: (t) => ({
      title: t('site:pages.blog.title', 'Blog'),
      description: t('site:pages.blog.text', 'How companies work, and how we build for them.'),
    }),
    open: () => import('./BlogPage').then((file) => <file.BlogPage />),
    group: 'Pages',
    keywords: 'articles news',
    changes: 'weekly',
    priority: 0.6,
  },
  ...blogArticles.map((article) => ({
    path: `/blog/${article.slug}`,
    // Ignores the translation function that the list page uses: articles carry their own texts.
    describe: () => ({ title: article.title, description: article.summary }),
    open: () => import('./ArticlePage').then((file) => <file.ArticlePage article={article} />),
    group: 'Pages' as const,
    keywords: 'blog',
  })),
])
