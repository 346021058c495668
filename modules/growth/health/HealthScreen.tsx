import { useQuery } from '@tanstack/react-query'
import { ArrowUpRight, HeartPulse, Lightbulb, RefreshCw, Users } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { companyAddress } from '~/modules/growth/services/company'
import { contactAddress, contactName } from '~/modules/growth/services/contact'
import { useCrmRights } from '~/modules/growth/services/useCrmRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Screen } from '~/shared/nav/feature'
import { StateBadge, StatePills } from '~/shared/records/states'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { riskLevelOf, riskLevels, type RiskLevel } from './health'
import { customerStatesQuery, riskCountsQuery, ticketFiguresQuery, type CustomerState } from './healthData'
import { useCustomerHealth, useHealthWords } from './useCustomerHealth'

const nameOf = ({ company, contact }: CustomerState) => company?.name ?? (contact ? contactName(contact) : '—')
const addressOf = ({ company, contact }: CustomerState) =>
  company ? companyAddress(company.id) : contact ? contactAddress(contact.id) : undefined

const Badge = ({ risk }: { risk: number | null }) => (
  <StateBadge states={riskLevels} state={risk === null ? undefined : riskLevelOf(risk)} stored="—" />
)

const atOnce = 50

/** Customers by how likely they are to leave, with the reasons. */
export function HealthScreen() {
  const { t } = useTranslation('health')
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const asked = params.get('risk')
  const level = asked && asked in riskLevels ? (asked as RiskLevel) : 'all'
  const [limit, setLimit] = useState(atOnce)
  const states = useQuery(customerStatesQuery(workspaceId, { riskLevel: level, limit }))
  const { data: counts } = useQuery(riskCountsQuery(workspaceId))
  const { canEdit } = useCrmRights()
  const canSeeTickets = useModuleAccess().canAccess('support', 'view')
  const { analyse, recommend } = useCustomerHealth()
  const words = useHealthWords()
  const reasons = ({ key_signals }: CustomerState) => key_signals.map(words.signal).join(' · ')
  const analyseAll = canEdit && (
    <Button icon={RefreshCw} onClick={() => analyse({ everyone: true })} loading={false}>
      {t('analyseAll', 'Analyse all')}
    </Button>
  )
  const openEntry = (state: CustomerState): MenuEntry => ({
    label: t('open', 'Open customer'),
    icon: ArrowUpRight,
    href: addressOf(state),
  })
  const menuOf = (state: CustomerState): MenuEntry[] => [
    { label: t('recommendNext', 'Recommend next step'), icon: Lightbulb, onSelect: () => void recommend(state.id) },
    canEdit && {
      label: t('analyseAgain', 'Analyse again'),
      icon: RefreshCw,
      onSelect: () => void analyse({ contact_id: state.contact_id, company_id: state.company_id }),
    },
  ]
  const columns: TableColumn<CustomerState>[] = [
    {
      id: 'name',
      label: t('customer', 'Customer'),
      width: 200,
      grow: 1,
      cell: (state) => (
        <span className="font-medium">
          <RecordLink name={nameOf(state)} href={addressOf(state) ?? ''} />
        </span>
      ),
    },
    { id: 'risk', label: t('risk', 'Risk'), width: 112, cell: ({ churn_risk }) => <Badge risk={churn_risk} /> },
    { id: 'reasons', label: t('reasons', 'Reasons'), width: 260, grow: 3, cell: (state) => reasons(state) || null },
    { id: 'at', label: t('analysed', 'Analysed'), width: 96, cell: ({ updated_at }) => <Moment value={updated_at} /> },
    {
      id: 'next',
      label: t('next', 'Next step'),
      width: 120,
      cell: ({ id }) => (
        <Button variant="link" size="sm" onClick={() => recommend(id)} loading={false}>
          {t('recommend', 'Recommend')}
        </Button>
      ),
    },
  ]
  return (
    <Page title={t('nav:health', 'Customer Health')} ground="sheet" scrolls={false} actions={analyseAll}>
      {canSeeTickets && <TicketFigures workspaceId={workspaceId} />}
      <StatePills
        states={riskLevels}
        all={{ label: text('health:all', 'All'), icon: Users }}
        value={level}
        onChange={(next) => setParams(next === 'all' ? {} : { risk: next }, { replace: true })}
        counts={counts}
      />
      <QueryView query={states} errorTitle={t('failed', 'The customers could not be loaded')}>
        {(rows) =>
          rows.length === 0 ? (
            <EmptyState
              icon={HeartPulse}
              title={level === 'all' ? t('none', 'Nobody analysed yet') : t('noneHere', 'Nobody in this group')}
              text={t('use', 'See who is drifting away, by their tickets, invoices, deals and the last contact')}
              actions={level === 'all' && analyseAll}
            />
          ) : (
            <>
              <DataTable
                label={t('nav:health', 'Customer Health')}
                rows={rows}
                columns={columns}
                nameOf={nameOf}
                menuOf={menuOf}
                listRow={(state) => ({
                  title: nameOf(state),
                  detail: reasons(state),
                  badge: <Badge risk={state.churn_risk} />,
                  end: <MoreMenu name={nameOf(state)} entries={[openEntry(state), ...menuOf(state)]} />,
                })}
              />
              {rows.length === limit && (
                <div className="border-t px-4 py-2 md:px-6">
                  <Button variant="ghost" onClick={() => setLimit(limit + atOnce)}>
                    {t('showMore', 'Show more')}
                  </Button>
                </div>
              )}
            </>
          )
        }
      </QueryView>
    </Page>
  )
}

function TicketFigures({ workspaceId }: { workspaceId: string }) {
  const { t, i18n } = useTranslation('health')
  const { data, isError } = useQuery(ticketFiguresQuery(workspaceId))
  const tickets = data?.[0]
  const figure = (label: string, count: number | undefined) => ({
    label,
    value: isError ? '—' : count?.toLocaleString(i18n.language),
  })
  return (
    <FigureStrip
      figures={[
        figure(t('tickets.open', 'Open tickets'), tickets?.all_open),
        figure(t('tickets.urgent', 'Urgent'), tickets?.urgent),
        figure(t('tickets.high', 'High priority'), tickets?.high),
        figure(t('tickets.solved', 'Solved'), tickets && tickets.resolved + tickets.closed),
      ]}
    />
  )
}

HealthScreen.readFirst = ((queryClient, workspaceId) => {
  void queryClient.prefetchQuery(customerStatesQuery(workspaceId))
}) satisfies Screen['readFirst']
