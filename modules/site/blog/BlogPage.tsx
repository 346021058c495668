/*
 * Lists the articles under their categories, each with a link to its page and its summary.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { BLOG_CATEGORIES, blogArticles } from './articles'

export function BlogPage() {
  const { t } = useTranslation('site')
  // The headings follow the order of BLOG_CATEGORIES, not that of the articles. A category without
  // articles is dropped below: 'Industry' has none now, so it gets no heading.
  const categories = BLOG_CATEGORIES.map((name) => ({
    name,
    articles: blogArticles.filter(({ category }) => category === name),
  }))
  // Headings go through the translation, with the plain name as fallback. Only the lists are
  // marked as English, since titles and summaries aren't translated.
  return (
    <>
      <PageTop
        title={t('pages.blog.title', 'Blog')}
        text={t('pages.blog.text', 'How companies work, and how we build for them.')}
      />
      {categories
        .filter(({ articles }) => articles.length > 0)
        .map(({ name, articles }) => (
          <PagePart key={name} title={t(`pages.blog.categories.${name}`, name)}>
            <ul lang="en" dir="ltr" className="grid gap-8 md:grid-cols-2">
              {articles.map(({ slug, title, summary }) => (
                <li key={slug}>
                  <SiteLink to={`/blog/${slug}`} className="site-name hover:underline">
                    {title}
                  </SiteLink>
                  <p className="site-text mt-1 text-muted-foreground">{summary}</p>
                </li>
              ))}
            </ul>
          </PagePart>
        ))}
    </>
  )
}
