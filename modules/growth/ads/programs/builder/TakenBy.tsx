import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { notTaken, type TargetingField } from '~/packages/core/marketing/programs/notTaken'
import { adPlatformNames } from '~/modules/growth/ads/ads'
import type { StepProps } from './stepProps'

type Props = Pick<StepProps, 'networks' | 'compilation'> & { field: TargetingField; spec: AdProgramSpec }

/** Names the networks that leave out what was chosen here. */
export function TakenBy({ field, spec, networks, compilation }: Props) {
  const { t, i18n } = useTranslation('adPrograms')
  const others = networks.filter((one) =>
    notTaken(spec, one, compilation.results[one]?.fieldsMapped ?? []).includes(field),
  )
  if (others.length === 0) return null
  const names = others.map((one) => adPlatformNames[one])
  return (
    <p className="mt-1.5 text-xs text-muted-foreground">
      {t('audience.notUsed', 'Not used on {{networks}}', {
        networks: new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format(names),
      })}
    </p>
  )
}
