import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandColorGuess } from '~/shared/brand/logoAnalysis'
import { readLogo } from '~/shared/brand/readLogo'
import { Button } from '~/shared/ui/Button'

type Props = BrandColorGuess & { url: string; onTake: (colors: BrandColorGuess) => void }

const Swatch = ({ color }: { color: string }) => (
  <span aria-hidden className="size-5 shrink-0 rounded-sm border border-input/70" style={{ background: color }} />
)

/** What the logo says of the brand: two colours to take, and whether it needs a ground of its own. */
export function LogoProposals({ url, primary, secondary, onTake }: Props) {
  const { t } = useTranslation('ui-settings')
  const { data: logo } = useQuery({
    queryKey: ['logo-reading', url],
    queryFn: () => readLogo(url),
    enabled: url !== '',
    staleTime: Infinity,
  })
  if (!url || !logo) return null
  const { colors, hasOwnGround, background } = logo
  const isTaken = colors?.primary === primary && colors.secondary === secondary
  return (
    <div className="mt-2 grid gap-3 text-sm text-muted-foreground" aria-live="polite">
      {colors && (
        <p className="flex flex-wrap items-center gap-2">
          <span>{t('brand.proposed', 'Colors of your logo')}</span>
          <Swatch color={colors.primary} />
          <bdi>{colors.primary}</bdi>
          <Swatch color={colors.secondary} />
          <bdi>{colors.secondary}</bdi>
          <Button size="sm" disabled={isTaken} onClick={() => onTake(colors)}>
            {isTaken ? t('brand.proposedTaken', 'In use') : t('brand.takeProposed', 'Use these colors')}
          </Button>
        </p>
      )}
      <p className="flex flex-wrap items-center gap-2">
        {hasOwnGround && background.backgroundColor ? (
          <>
            <Swatch color={background.backgroundColor} />
            {t('brand.ownGround', 'The logo brings its own background. One without looks better on dark pages.')}
          </>
        ) : (
          t('brand.noGround', 'The logo has no background of its own, so it suits any page.')
        )}
      </p>
    </div>
  )
}
