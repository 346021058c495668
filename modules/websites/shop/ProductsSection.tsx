import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { PanelSection } from '~/shared/builder/inspector/fields'
import { useSelectedPart } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { storefrontCategoriesQuery } from './storefrontData'
import { productsAttribute, useShopOfProject } from './useShownProducts'

/** Which products a place on the page shows. */
export function ProductsSection() {
  const { t } = useTranslation('sites')
  const { part } = useSelectedPart()
  const place = part?.getAttributes()[productsAttribute] ? part : part?.closest(`[${productsAttribute}]`)
  const projectId = new URLSearchParams(location.search).get('design') ?? ''
  const { site, products = [] } = useShopOfProject(projectId)
  const { data: categories = [] } = useQuery(storefrontCategoriesQuery(site?.storefront_id ?? ''))
  if (!place) return null
  const value = String(place.getAttributes()[productsAttribute] ?? 'all')
  return (
    <PanelSection title={t('place.title', 'Products')}>
      <Select
        size="sm"
        label={t('place.which', 'Which ones')}
        value={value}
        onChange={(next) => void place.addAttributes({ [productsAttribute]: next })}
        options={[
          { value: 'all', label: t('place.all', 'All products') },
          { value: 'newest', label: t('place.newest', 'The newest one') },
          ...categories.map(({ id, name }) => ({ value: id, label: name })),
          ...products.map(({ slug, name }) => ({ value: slug, label: name })),
        ]}
      />
      <p className="text-xs text-muted-foreground">
        {products.length > 0
          ? t('place.text', 'Visitors always see the current prices and stock.')
          : t('place.none', 'The shop has no products yet.')}{' '}
        <Link to={`/websites?design=${projectId}&tab=shop`} className="text-primary-text hover:underline">
          {t('place.shop', 'Go to the shop')}
        </Link>
      </p>
    </PanelSection>
  )
}
