import { useTranslation } from '~/packages/core/languages/useTranslation'
import { siteCategories } from '~/modules/site/services/data/categories'
import { localizeCategory } from '~/modules/site/services/data/localize'
import { comparisonPath } from '~/modules/site/services/data/slugs'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { Questions } from './Questions'

export function ComparePage() {
  const { t } = useTranslation('site')
  const questions = [
    {
      q: t('faq.allAtOnce', 'Do I have to replace everything at once?'),
      a: t('faq.allAtOnceAnswer', 'No. Begin with one tool, and keep the others as long as you like.'),
    },
    {
      q: t('faq.noNames', 'Why do you not name other products?'),
      a: t('faq.noNamesAnswer', 'Products change every month. What a kind of tool can do for you changes slowly.'),
    },
  ]
  return (
    <>
      <PageTop
        title={t('pages.compare.title', 'Compare with what you have')}
        text={t('pages.compare.text', 'Choose the kind of tool that you use today, and see what changes.')}
      >
        <StartFree />
      </PageTop>
      <div className="site-edge grid gap-x-8 gap-y-10 border-t bg-card py-16 sm:grid-cols-2 lg:grid-cols-4">
        {siteCategories.map(localizeCategory).map((category) => (
          <section key={category.slug}>
            <h2 className="site-name">
              <SiteLink to={`/category/${category.slug}`} className="hover:underline">
                {category.displayName}
              </SiteLink>
            </h2>
            <ul className="mt-2">
              {category.competitors.map((competitor) => (
                <li key={competitor.slug}>
                  <SiteLink to={comparisonPath(category, competitor)} className="block py-1.5 text-lg hover:underline">
                    {competitor.name}
                  </SiteLink>
                </li>
              ))}
            </ul>
          </section>
        ))}
      </div>
      <PagePart id="faq" title={t('faq.title', 'Questions')}>
        <Questions of={questions} />
      </PagePart>
    </>
  )
}
