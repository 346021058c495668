import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { WhenSeen } from '~/shared/ui/WhenSeen'

type Props = { original?: DesignPage[]; remade?: DesignPage[] }

/** Each page as it was, beside what has become of it. */
export function ComparedPages({ original, remade }: Props) {
  const { t } = useTranslation('pdfRemake')
  if (!original) {
    return (
      <p className="flex h-80 items-center justify-center rounded-lg border border-dashed px-4 text-center text-sm text-muted-foreground">
        {t('preview.empty', 'Your PDF appears here')}
      </p>
    )
  }
  return (
    <section aria-label={t('preview.title', 'Preview')}>
      <div className="sticky top-0 z-sticky grid grid-cols-2 gap-4 bg-background py-2 text-sm font-medium">
        <h2>{t('preview.original', 'Original')}</h2>
        <h2>{t('preview.remade', 'Remade')}</h2>
      </div>
      <ul className="grid gap-4">
        {original.map((page, at) => {
          const next = remade?.[at]
          return (
            <li key={page.id} className="grid grid-cols-2 gap-4">
              <ShownPage page={page} />
              {next ? (
                <ShownPage page={next} />
              ) : (
                <p
                  className="flex items-center justify-center rounded-xs border border-dashed px-4 text-center text-sm text-muted-foreground"
                  style={{ aspectRatio: page.width / page.height }}
                >
                  {at === 0 && t('preview.waiting', 'Configure settings and click Remake')}
                </p>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}

const ShownPage = ({ page }: { page: DesignPage }) => (
  <div className="relative overflow-hidden rounded-xs shadow-md" style={{ aspectRatio: page.width / page.height }}>
    <WhenSeen className="absolute inset-0">{() => <WholePage page={page} />}</WhenSeen>
  </div>
)
