import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts } from '~/modules/site/services/data/products'
import { PagePart } from '~/modules/site/services/frame/PageTop'
import { SiteLink } from '~/modules/site/services/SitePlace'

/** The products that belong to a trade or a task, in the order in which people need them. */
export function ProductLinks({ slugs }: { slugs: string[] }) {
  const { t } = useTranslation('site')
  const products = slugs.flatMap((slug) => siteProducts.find((product) => product.slug === slug) ?? [])
  return (
    <PagePart title={t('pages.trade.begin', 'Where to begin')}>
      <ul className="grid gap-8 md:grid-cols-2">
        {products.map(localizeProduct).map(({ slug, name, description }) => (
          <li key={slug} className="border-t pt-5">
            <SiteLink to={`/products/${slug}`} className="site-name hover:underline">
              {name}
            </SiteLink>
            <p className="site-text mt-1 text-muted-foreground">{description}</p>
          </li>
        ))}
      </ul>
    </PagePart>
  )
}

export const Points = ({ of }: { of: string[] }) => (
  <ul className="site-text">
    {of.map((point) => (
      <li key={point} className="border-b py-4 last:border-0">
        {point}
      </li>
    ))}
  </ul>
)
