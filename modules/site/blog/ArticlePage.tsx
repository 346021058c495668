/*
 * Lays out a single article: category, title and summary at the top, the paragraphs below, and a
 * link back to the list.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { InlineRichText } from '~/modules/site/services/frame/InlineRichText'
import { PageTop } from '~/modules/site/services/frame/PageTop'
import { SiteLink } from '~/modules/site/services/SitePlace'
import type { BlogArticle } from './articles'

export function ArticlePage({ article }: { article: BlogArticle }) {
  const { t } = useTranslation('site')
  const { title, category, summary, paragraphs } = article
  // The article is marked as English and left to right whatever the language of the site is. The
  // link back stands outside of it, because its label is translated. Paragraphs serve as keys, so
  // no two in an article may be the same.
  return (
    <>
      <article lang="en" dir="ltr">
        <PageTop above={category} title={title} text={summary} />
        <div className="site-edge border-t bg-card py-14">
          {paragraphs.map((paragraph) => (
            <p key={paragraph} className="site-text mb-5 max-w-read">
              <InlineRichText text={paragraph} />
            </p>
          ))}
        </div>
      </article>
      <p className="site-edge border-t bg-card py-8">
        <SiteLink to="/blog" className="site-link">
          {t('pages.blog.all', 'All articles')}
        </SiteLink>
      </p>
    </>
  )
}
