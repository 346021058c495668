import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localizeUseCase } from '~/modules/site/services/data/localize'
import type { SiteUseCase } from '~/modules/site/services/data/trades'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { ProductPicture } from '~/modules/site/services/frame/Plate'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { Points, ProductLinks } from './ProductLinks'

export function UseCasePage({ useCase }: { useCase: SiteUseCase }) {
  const { t } = useTranslation('site')
  const { name, description, longDescription, benefits, idealFor, products } = localizeUseCase(useCase)
  return (
    <>
      <PageTop title={name} text={longDescription ?? description} end={<ProductPicture slug={products[0]} />}>
        <StartFree />
      </PageTop>
      <PagePart title={t('pages.trade.benefits', 'What you gain')}>
        <Points of={benefits} />
      </PagePart>
      {idealFor && (
        <PagePart title={t('pages.trade.idealFor', 'Who it is for')}>
          <Points of={idealFor} />
        </PagePart>
      )}
      <ProductLinks slugs={products} />
    </>
  )
}
