import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SiteCategory, SiteCompetitor } from '~/modules/site/services/data/categories'
import { localizeCategory, localizeCompetitor } from '~/modules/site/services/data/localize'
import { siteProducts } from '~/modules/site/services/data/products'
import { PageTop } from '~/modules/site/services/frame/PageTop'
import { ProductPicture } from '~/modules/site/services/frame/Plate'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { replaceStepDescription, replaceSteps } from './replaceSteps'

type Props = { category: SiteCategory; competitor: SiteCompetitor }

export function ReplacePage({ category, competitor }: Props) {
  const { t } = useTranslation('site')
  const { displayName } = localizeCategory(category)
  const { name } = localizeCompetitor(competitor)
  const product = siteProducts.find((one) => one.category === category.slug)
  return (
    <>
      <PageTop
        above={displayName}
        title={t('pages.replacePage.title', 'Replace {{name}}', { name })}
        end={product && <ProductPicture slug={product.slug} />}
      >
        <StartFree />
      </PageTop>
      <ol className="site-edge border-t bg-card py-16">
        {replaceSteps.map(({ key, english }, index) => (
          <li key={key} className="flex gap-6 border-b py-6 last:border-0">
            <span aria-hidden className="heading tnum w-10 shrink-0 text-3xl text-subtle-foreground">
              {index + 1}
            </span>
            <div>
              <h2 className="site-name">{t(key, english)}</h2>
              <p className="site-text mt-1 max-w-read text-muted-foreground">
                {replaceStepDescription(english, name, category.name, t)}
              </p>
            </div>
          </li>
        ))}
      </ol>
    </>
  )
}
