import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShopTemplate } from '~/packages/core/storefront/shop'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Tag } from '~/shared/ui/Tag'
import { writeMoney } from '~/shared/ui/money'

type Props = { templates: ShopTemplate[]; onPrint: (id: string) => void }

/** Templates that customers have printed, with their own words where they may. */
export function TemplateOffers({ templates, onPrint }: Props) {
  const { t, i18n } = useTranslation('storefront')
  return (
    <ul className="grid gap-5 sm:grid-cols-2 lg:grid-cols-3">
      {templates.map(({ id, name, description, picture, price, currency, is_editable, is_featured }) => (
        <li key={id} className="relative flex gap-4 rounded-lg border bg-card p-4 hover:bg-muted">
          <span className="flex h-32 w-24 shrink-0 items-center justify-center overflow-hidden rounded-md bg-muted text-subtle-foreground">
            {picture ? (
              <img src={resolveMediaSrc(picture)} alt="" loading="lazy" className="size-full object-contain" />
            ) : (
              <FileText size={28} aria-hidden />
            )}
          </span>
          <div className="min-w-0">
            <h2 className="text-base font-medium">
              <button type="button" onClick={() => onPrint(id)} className="text-start after:absolute after:inset-0">
                {name}
              </button>
            </h2>
            {is_featured && <Tag>{t('featured', 'Featured')}</Tag>}
            {description && <p className="mt-1 line-clamp-3 text-sm text-muted-foreground">{description}</p>}
            <p className="tnum mt-2 text-sm font-semibold">
              {price === null
                ? t('print.onRequest', 'Price on request')
                : t('print.each', '{{price}} per copy', { price: writeMoney(price, currency, i18n.language) })}
            </p>
            <p className="mt-1 text-sm font-medium text-primary-text">
              {is_editable ? t('print.fillIn', 'Fill in and order') : t('print.order', 'Order copies')}
            </p>
          </div>
        </li>
      ))}
    </ul>
  )
}
