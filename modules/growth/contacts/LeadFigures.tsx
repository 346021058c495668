import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLeadStats, type LeadStats } from '~/modules/growth/services/useLeadStats'
import { FigureStrip } from '~/shared/ui/FigureStrip'

/** Who may still become a customer. */
export function LeadFigures() {
  const { t, i18n } = useTranslation('crm')
  const { data: stats, isError } = useLeadStats()
  if (isError) return null
  const figure = (label: string, of: keyof LeadStats) => ({ label, value: stats?.[of].toLocaleString(i18n.language) })
  return (
    <FigureStrip
      figures={[
        figure(t('leads.leads', 'Leads'), 'leads'),
        figure(t('leads.prospects', 'Prospects'), 'prospects'),
        figure(t('leads.hot', 'Hot'), 'hot'),
        figure(t('leads.warm', 'Warm'), 'warm'),
        figure(t('leads.cold', 'Cold'), 'cold'),
      ]}
    />
  )
}
