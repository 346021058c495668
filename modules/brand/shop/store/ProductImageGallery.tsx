import { Image } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { picturesOfProduct, type Pictured } from './productOrder'

export function ProductImageGallery({ product }: { product: Pictured & { name: string } }) {
  const { t } = useTranslation('storefront')
  const pictures = picturesOfProduct(product)
  const [selected, setSelected] = useState(0)
  const shown = pictures[selected] ?? pictures[0]
  return (
    <div>
      <div className="flex aspect-video items-center justify-center overflow-hidden rounded-lg border bg-white text-subtle-foreground">
        {shown ? (
          <img src={resolveMediaSrc(shown)} alt={product.name} className="size-full object-contain" />
        ) : (
          <Image size={40} aria-hidden />
        )}
      </div>
      {pictures.length > 1 && (
        <div className="mt-3 flex gap-2 overflow-x-auto p-0.5">
          {pictures.map((url, index) => (
            <button
              key={url}
              type="button"
              aria-label={t('salesPortal.viewImage', 'View image {{number}}', { number: index + 1 })}
              aria-pressed={index === selected}
              onClick={() => setSelected(index)}
              className={classes(
                'size-12 shrink-0 overflow-hidden rounded-md border-2 bg-white',
                index === selected ? 'border-primary' : 'border-border',
              )}
            >
              <img src={resolveMediaSrc(url)} alt="" className="size-full object-cover" />
            </button>
          ))}
        </div>
      )}
    </div>
  )
}
