import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CategoryCard } from '~/modules/site/services/frame/CategoryCard'
import { siteCategories } from '~/modules/site/services/data/categories'
import { localizeIndustry, localizePdfTool, localizeUseCase } from '~/modules/site/services/data/localize'
import { MODULE_CATEGORY_SLUGS } from '~/modules/site/services/data/products'
import { siteIndustries, sitePdfTools, siteUseCases } from '~/modules/site/services/data/trades'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { ProductIndex } from '~/modules/site/services/frame/ProductIndex'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink, useLocalizedPath } from '~/modules/site/services/SitePlace'

export function PlatformPage() {
  const { t } = useTranslation('site')
  const localizedPath = useLocalizedPath()
  const modules = new Set(Object.values(MODULE_CATEGORY_SLUGS))
  const lists = [
    [t('platform.trades', 'By trade'), '/industries', siteIndustries.map(localizeIndustry)],
    [t('platform.tasks', 'By task'), '/use-cases', siteUseCases.map(localizeUseCase)],
    [t('platform.pdf', 'For PDF files'), '/pdf-tools', sitePdfTools.map(localizePdfTool)],
  ] as const
  return (
    <>
      <PageTop
        title={t('platform.title', 'All products under one roof')}
        text={t('platform.text', 'Each does one job well. What they share is kept once.')}
      >
        <StartFree />
      </PageTop>
      <div className="border-t bg-card">
        <ProductIndex />
      </div>
      <PagePart title={t('platform.modules', 'What companies start with')}>
        <div className="grid gap-8 md:grid-cols-2 lg:grid-cols-4">
          {siteCategories
            .filter(({ slug }) => modules.has(slug))
            .map((cat) => (
              <CategoryCard key={cat.slug} cat={cat} localizedPath={localizedPath} />
            ))}
        </div>
      </PagePart>
      {lists.map(([title, address, entries]) => (
        <PagePart key={address} title={title}>
          <ul className="grid gap-8 md:grid-cols-2 lg:grid-cols-3">
            {entries.map(({ slug, name, description }) => (
              <li key={slug}>
                <SiteLink to={`${address}/${slug}`} className="site-name hover:underline">
                  {name}
                </SiteLink>
                <p className="site-text mt-1 text-muted-foreground">{description}</p>
              </li>
            ))}
          </ul>
        </PagePart>
      ))}
    </>
  )
}
