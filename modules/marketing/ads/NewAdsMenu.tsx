/*
 * Offers two ways to begin new ads: the program is started here by a mutation, while the single
 * campaign is left to the caller through its callback.
 */
import { BadgePercent, Plus, Rocket } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { useNewProgram } from './programs/useNewProgram'

/** Ads for several networks first, a single campaign second. */
export function NewAdsMenu({ onCampaign }: { onCampaign: () => void }) {
  const { t } = useTranslation('ads')
  // While a program is being started the trigger is disabled, so a second click can't start
  // another one.
  const begin = useNewProgram()
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button variant="primary" icon={Plus} disabled={begin.isPending}>
          {t('newAds', 'New')}
        </Button>
      }
      entries={[
        { label: t('newProgram', 'Ad program for several networks'), icon: Rocket, onSelect: () => begin.mutate() },
        { label: t('newSingle', 'Single campaign'), icon: BadgePercent, onSelect: onCampaign },
      ]}
    />
  )
}
