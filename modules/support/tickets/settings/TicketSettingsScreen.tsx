import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { ticketsAddress } from '~/shared/tickets/ticket'
import { RequireModule } from '~/shared/guards/RequireModule'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { TicketsPath } from '~/modules/support/tickets/TicketsPath'
import { AnswerTimesForm } from './AnswerTimesForm'
import { AutoFixPage } from './autoFix/AutoFixPage'
import { ChannelsPage } from './channels/ChannelsPage'
import { EmailAutomationRules } from './EmailAutomationRules'
import { GroupingSettings } from './GroupingSettings'
import { KnowledgeSources } from './KnowledgeSources'
import { Pipelines } from './Pipelines'
import { RoutingRules } from './RoutingRules'

const General = () => (
  <>
    <Pipelines />
    <RoutingRules />
    <AnswerTimesForm />
    <KnowledgeSources />
  </>
)

const pages = {
  general: General,
  channels: ChannelsPage,
  mail: EmailAutomationRules,
  similar: GroupingSettings,
  'auto-fix': AutoFixPage,
}
type PageName = keyof typeof pages
const isPage = (name: string | undefined): name is PageName => name !== undefined && name in pages

export function TicketSettingsScreen() {
  const { t } = useTranslation('support')
  const navigate = useNavigate()
  const { page } = useParams()
  const shown = isPage(page) ? page : 'general'
  const Shown = pages[shown]
  return (
    <RequireModule module="support" minLevel="manage">
      <Page title={t('settings', 'Ticket settings')} width="form" path={<TicketsPath />}>
        <div className="mb-8">
          <Tabs
            label={t('settings', 'Ticket settings')}
            value={shown}
            onChange={(next) =>
              void navigate(`${ticketsAddress}/settings${next === 'general' ? '' : `/${next}`}`, { replace: true })
            }
            tabs={[
              { value: 'general', label: t('settingsPages.general', 'General') },
              { value: 'channels', label: t('settingsPages.channels', 'Channels') },
              { value: 'mail', label: t('settingsPages.mail', 'Email rules') },
              { value: 'similar', label: t('settingsPages.similar', 'Similar tickets') },
              { value: 'auto-fix', label: t('settingsPages.autoFix', 'Auto-fix') },
            ]}
          />
        </div>
        <div>
          <Shown />
        </div>
      </Page>
    </RequireModule>
  )
}
