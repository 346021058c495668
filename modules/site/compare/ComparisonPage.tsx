import { ArrowRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SiteCategory, SiteCompetitor } from '~/modules/site/services/data/categories'
import { localizeCategory, localizeCompetitor } from '~/modules/site/services/data/localize'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { Differences } from './Differences'
import { Questions } from './Questions'

type Props = { category: SiteCategory; competitor: SiteCompetitor }

export function ComparisonPage({ category, competitor }: Props) {
  const { t } = useTranslation('site')
  const { displayName, faq } = localizeCategory(category)
  const shown = localizeCompetitor(competitor)
  const { name, slug, description, fits } = shown
  return (
    <>
      <PageTop above={displayName} title={t('pages.compare.versus', '{{name}} or Zorvex', { name })} text={description}>
        <StartFree />
        <SiteLink to={`/replace/${category.slug}/${slug}`} className="site-link flex items-center gap-2">
          {t('pages.compare.replace', 'How to switch')} <ArrowRight size={16} aria-hidden />
        </SiteLink>
      </PageTop>
      <PagePart title={t('pages.compare.differences', 'What changes')}>
        <Differences of={shown} />
      </PagePart>
      <PagePart title={t('pages.compare.stay', 'When to stay with it')}>
        <p className="site-text max-w-read">{fits}</p>
      </PagePart>
      <PagePart id="faq" title={t('faq.title', 'Questions')}>
        <Questions of={faq} />
      </PagePart>
    </>
  )
}
