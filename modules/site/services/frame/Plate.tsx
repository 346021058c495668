import { localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts, type SiteProduct } from '~/modules/site/services/data/products'
import { Screen, screenSize } from './Screen'
import { Vessel } from './Vessel'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

const share = (part: number, whole: number) => `${(part / whole) * 100}%`

/** How far a name stands from the piece: its line fills most of that. */
const gap = '10%'

/**
 * A piece of the product as it is, on its table, with its parts named beside it. Where there is no room for that they have numbers,
 * and a list below says what they are. The picture is the same in every direction of reading, and so are its names.
 */
export function Plate({ product, alt }: { product: SiteProduct; alt: string }) {
  const [left, top, width, height] = product.piece
  const isFirstHalf = (x: number) => x < left + width / 2
  /** Vessels stand only where no names do. */
  const isFree = (isAtStart: boolean) =>
    !product.parts.some(([x, y]) => isFirstHalf(x) === isAtStart && top + height - y < width * 0.56)
  return (
    <div
      dir="ltr"
      data-group={product.group}
      className="plate relative flex flex-col items-center justify-end overflow-hidden pt-14 pb-7"
    >
      <span className="table-top absolute inset-x-0 bottom-0 h-12" />
      <svg
        viewBox="0 0 864 520"
        preserveAspectRatio="xMidYMax meet"
        className="absolute inset-x-0 bottom-4 h-130 w-full max-xl:hidden"
        aria-hidden
      >
        {isFree(true) && <Vessel shape="bottle" x={20} y={314} size={0.85} fill="#1f3f6e" />}
        {isFree(false) && <Vessel shape="bowl" x={716} y={346} size={0.68} fill="#dd7343" />}
      </svg>
      <div className="relative w-[74%] xl:w-[54%]">
        <div className="relative overflow-hidden bg-card shadow-lg" style={{ aspectRatio: `${width} / ${height}` }}>
          <div
            className="absolute"
            style={{
              width: share(screenSize.width, width),
              insetInlineStart: share(-left, width),
              insetBlockStart: share(-top, height),
            }}
          >
            <Screen name={product.slug} alt={alt} isFirst />
          </div>
        </div>
        {product.parts.map(([x, y, name, text], index) => {
          const isAtStart = isFirstHalf(x)
          const inside = share(isAtStart ? x - left : left + width - x, width)
          const side = isAtStart ? 'insetInlineStart' : 'insetInlineEnd'
          const place = { insetBlockStart: share(y - top, height) }
          // Words on the wall can be read, and those on the table can't.
          const isLow = y > top + height * 0.8
          return (
            <div key={name} aria-hidden className="absolute inset-x-0" style={place}>
              <span
                className={classes('part-line absolute max-xl:hidden', isAtStart ? 'justify-end' : 'justify-start')}
                style={{ [side]: `-${gap}`, width: `calc(${inside} + ${gap} - 8px)` }}
              />
              <p
                className={classes(
                  'absolute w-[26%] text-base max-xl:hidden',
                  isLow ? '-bottom-2.5' : '-top-2.5',
                  isAtStart ? 'end-[112%]' : 'start-[112%]',
                )}
              >
                <b className="block font-semibold">{name}</b>
                {text}
              </p>
              <span className={classes('part-number absolute -top-3.5 xl:hidden', isAtStart ? '-start-5' : '-end-5')}>
                {index + 1}
              </span>
            </div>
          )
        })}
      </div>
    </div>
  )
}

/** The product with this name, without the names of its parts: beside the head of a page that is about more than that. */
export function ProductPicture({ slug }: { slug: string | undefined }) {
  const { t } = useTranslation('site')
  const product = siteProducts.find((one) => one.slug === slug)
  if (!product) return null
  const shown = localizeProduct(product)
  const alt = t('products.screen', '{{name}} in the sample company', { name: shown.name })
  return <Plate product={{ ...shown, parts: [] }} alt={alt} />
}

/** The names of the parts by their numbers, where they have no room beside the piece. */
export const PlateParts = ({ parts }: Pick<SiteProduct, 'parts'>) => (
  <ol className="site-edge grid gap-5 border-b bg-card py-8 sm:grid-cols-2 xl:sr-only">
    {parts.map(([, , name, text], index) => (
      <li key={name} className="flex gap-4">
        <span className="part-number shrink-0" aria-hidden>
          {index + 1}
        </span>
        <p className="text-lg">
          <b className="block font-medium">{name}</b>
          <span className="text-muted-foreground">{text}</span>
        </p>
      </li>
    ))}
  </ol>
)
