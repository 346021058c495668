import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SiteCategory } from '~/modules/site/services/data/categories'
import { localizeCategory } from '~/modules/site/services/data/localize'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { Differences } from './Differences'

/** Which kind of tool is the best one depends on the company: the page says on what. */
export function ChoicePage({ category }: { category: SiteCategory }) {
  const { t } = useTranslation('site')
  const { displayName, description, competitors } = localizeCategory(category)
  return (
    <>
      <PageTop
        above={displayName}
        title={t('pages.best.title', 'How to choose: {{category}}', { category: displayName })}
        text={description}
      >
        <StartFree />
      </PageTop>
      {competitors.map((competitor) => (
        <PagePart key={competitor.slug} title={competitor.name}>
          <p className="site-text mb-8 max-w-read">
            {t('pages.alternatives.fits', 'It fits you if this is true:')} {competitor.fits}
          </p>
          <Differences of={competitor} />
        </PagePart>
      ))}
    </>
  )
}
