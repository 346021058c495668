import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localizeIndustry } from '~/modules/site/services/data/localize'
import type { SiteIndustry } from '~/modules/site/services/data/trades'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { ProductPicture } from '~/modules/site/services/frame/Plate'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { Points, ProductLinks } from './ProductLinks'

export function IndustryPage({ industry }: { industry: SiteIndustry }) {
  const { t } = useTranslation('site')
  const { name, description, challenges, solutions, stats, products } = localizeIndustry(industry)
  return (
    <>
      <PageTop above={name} title={description} end={<ProductPicture slug={products[0]} />}>
        <StartFree />
      </PageTop>
      <div className="grid lg:grid-cols-2">
        <PagePart title={t('pages.trade.challenges', 'As it often is')}>
          <Points of={challenges} />
        </PagePart>
        <PagePart title={t('pages.trade.solutions', 'As it can be')}>
          <Points of={solutions} />
        </PagePart>
      </div>
      {stats && (
        <PagePart title={t('pages.trade.stats', 'In figures')}>
          <Points of={stats} />
        </PagePart>
      )}
      <ProductLinks slugs={products} />
    </>
  )
}
