import { useTranslation } from 'react-i18next'
import { Page } from '~/shared/ui/Page'
import { TicketsPath } from '~/modules/support/tickets/TicketsPath'
import { AnswerTimesForm } from './AnswerTimesForm'
import { Pipelines } from './Pipelines'
import { RoutingRules } from './RoutingRules'

export function TicketSettingsScreen() {
  const { t } = useTranslation('support')
  return (
    <Page title={t('settings', 'Ticket settings')} width="form" path={<TicketsPath />}>
      <Pipelines />
      <RoutingRules />
      <AnswerTimesForm />
    </Page>
  )
}
