/*
 * Puts the health views behind tabs and keeps the chosen one in the address as the tab parameter.
 * Picking a tab rewrites the parameters, which renders the screen again with the matching view.
 * Only that view is mounted, so local state in the others is lost on a switch.
 */
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { AiCosts } from './AiCosts'
import { AuditTrail } from './AuditTrail'
import { Cards } from './Cards'
import { Diagnostics } from './Diagnostics'
import { HealthView } from './HealthView'
import { Limits } from './Limits'
import { StuckJobs } from './StuckJobs'

/**
 * The keys are the values of the tab parameter and must match those in the tabs list below. Links
 * elsewhere, such as '?tab=jobs' in Diagnostics, rely on them too.
 */
const views = {
  health: HealthView,
  audit: AuditTrail,
  ai: AiCosts,
  limits: Limits,
  cards: Cards,
  jobs: StuckJobs,
  diagnostics: Diagnostics,
}
type View = keyof typeof views

/** How the platform runs, what was done to it, and what it costs. */
export function HealthScreen() {
  const { t } = useTranslation('admin')
  const [params, setParams] = useSearchParams()
  const asked = params.get('tab') ?? ''
  // A missing parameter becomes '' and opens 'health', and so does an unknown one such as 'foo'.
  // Choosing 'health' therefore clears the parameters instead of writing it.
  const chosen: View = asked in views ? (asked as View) : 'health'
  const Shown = views[chosen]
  return (
    <Page title={t('nav:platformHealth', 'Health')} ground="sheet" scrolls={false}>
      <Tabs
        isPageWide
        label={t('nav:platformHealth', 'Health')}
        tabs={[
          { value: 'health', label: t('healthAudit.healthTab', 'System health') },
          { value: 'audit', label: t('healthAudit.auditTab', 'Audit trail') },
          { value: 'ai', label: t('health.ai', 'AI') },
          { value: 'limits', label: t('health.limits', 'Limits') },
          { value: 'cards', label: t('health.cards', 'Cards') },
          { value: 'jobs', label: t('jobs.title', 'Jobs') },
          { value: 'diagnostics', label: t('rollout:diagnostics.title', 'Diagnostics') },
        ]}
        value={chosen}
        onChange={(tab) => setParams(tab === 'health' ? {} : { tab })}
      />
      <Shown />
    </Page>
  )
}
