/*
 * Prints a small note on which networks use a targeting field, and nothing when all of them do.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { TargetingField } from '~/packages/core/marketing/programs/notTaken'
import { adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import type { StepProps } from './stepProps'

type Props = Pick<StepProps, 'networks' | 'takers'> & { field: TargetingField }

/** Names the networks that take what is chosen here, where not all of them do. */
export function TakenBy({ field, networks, takers }: Props) {
  const { t, i18n } = useTranslation('adPrograms')
  const some = takers[field]
  // Compares only the counts, which relies on the takers being a subset of the networks.
  if (some.length === networks.length) return null
  // Joins the names by the rules of the chosen language, in English with "and" before the last.
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' })
  const named = (platforms: string[]) => list.format(platforms.map((one) => adPlatformNames[adPlatformOf(one)]))
  return (
    <p className="mt-1.5 text-xs text-muted-foreground">
      {some.length > 0
        ? t('audience.usedOn', 'Used on {{networks}}', { networks: named(some) })
        : t('audience.notUsed', 'Not used on {{networks}}', { networks: named(networks) })}
    </p>
  )
}
