/*
 * Shows the first six hires in the order the stats give them, for the company chosen in HR, with
 * links to the onboarding screen.
 */
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Progress } from '~/shared/ui/Progress'
import { useOnboardingStats } from './useOnboardingStats'

/** How new colleagues get on, among the cards of HR. */
export function OnboardingCard() {
  const { t } = useTranslation('journeys')
  const [company] = useHrCompany()
  // Until data is there, neither rows nor the empty message appear: an undefined length is not 0,
  // so "Nobody started" is shown only for a list known to be empty. A completionRate of 50 becomes
  // 0.5 for the progress bar.
  const { data } = useOnboardingStats(company)
  return (
    <Card title={t('title', 'Onboarding')} open={{ href: '/hr/onboarding', label: t('open', 'Open onboarding') }}>
      <ul className="pb-2">
        {data?.hires.slice(0, 6).map(({ id, name, completionRate }) => (
          <CardRow key={id} href="/hr/onboarding">
            <span className="min-w-0 flex-1 truncate">{name}</span>
            <span className="w-24">
              <Progress value={completionRate / 100} label={t('figure.done', 'Steps done')} />
            </span>
          </CardRow>
        ))}
        {data?.hires.length === 0 && (
          <li className="px-4 pb-2 text-sm text-muted-foreground">
            {t('nobody', 'Nobody started in the last 90 days')}
          </li>
        )}
      </ul>
    </Card>
  )
}
