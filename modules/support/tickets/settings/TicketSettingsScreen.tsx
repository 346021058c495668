import { useTranslation } from 'react-i18next'
import { RequireModule } from '~/shared/guards/RequireModule'
import { Page } from '~/shared/ui/Page'
import { TicketsPath } from '~/modules/support/tickets/TicketsPath'
import { AnswerTimesForm } from './AnswerTimesForm'
import { Pipelines } from './Pipelines'
import { RoutingRules } from './RoutingRules'

export function TicketSettingsScreen() {
  const { t } = useTranslation('support')
  return (
    <RequireModule module="support" minLevel="manage">
      <Page title={t('settings', 'Ticket settings')} width="form" path={<TicketsPath />}>
        <Pipelines />
        <RoutingRules />
        <AnswerTimesForm />
      </Page>
    </RequireModule>
  )
}
