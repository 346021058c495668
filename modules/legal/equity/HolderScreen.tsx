import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ArrowLeftRight, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link, useNavigate, useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { StateBadge } from '~/shared/records/states'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { QueryView } from '~/shared/ui/QueryView'
import { Certificates } from './certificates/Certificates'
import { classList, grantList, grantState, grantStates, holderList } from './equity'
import { holderGrantsQuery, holderLedgerQuery, holderQuery, holdersPageQuery, type HolderRecord } from './equityData'
import { HolderDetails } from './HolderDetails'
import { LineKind } from './LineKind'
import { TransactionDialog, type TransactionStart } from './TransactionDialog'
import { useAskToDeleteHolders } from './useAskToDeleteHolders'
import { useEquityRights, useShareFormat } from './useEquity'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useStakeholderChanges } from './useEquityRecords'

export function HolderScreen() {
  const { t } = useTranslation('equity')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(holderQuery(useWorkspaceId(), id))}
      failed={t('holder.oneFailed', 'This holder could not be loaded')}
      missing={t('holder.missing', 'This holder does not exist, or you do not have access')}
      list={holderList}
    >
      {(holder) => <HolderPage key={holder.id} holder={holder} />}
    </RecordView>
  )
}

function HolderPage({ holder }: { holder: HolderRecord }) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  useCompanyOf(holder)
  const { canEdit } = useEquityRights()
  const { update } = useStakeholderChanges()
  const askToDelete = useAskToDeleteHolders()
  const [recording, setRecording] = useState<TransactionStart>()
  const { id, name, shares_owned, cap_table_entries: holdings, entity_id } = holder
  const person = { value: id, label: name, face: {} }
  const remove = async () => {
    await askToDelete([holder])
    const left = await queryClient.fetchQuery({ ...holderQuery(workspaceId, id), staleTime: 0 }).catch(() => holder)
    if (!left) void navigate(holderList.href)
  }
  return (
    <RecordPage
      kind="stakeholder"
      id={id}
      title={name}
      mark={<Avatar name={name} size={36} />}
      list={holderList}
      readPage={(state) => queryClient.fetchQuery(holdersPageQuery(entity_id ?? '', state))}
      actions={
        canEdit && (
          <>
            {shares_owned > 0 && (
              <Button
                icon={ArrowLeftRight}
                onClick={() =>
                  setRecording({
                    transaction_type: 'transfer',
                    from: person,
                    share_class_id: holdings[0]?.share_class_id ?? null,
                  })
                }
              >
                {t('holder.transfer', 'Transfer shares')}
              </Button>
            )}
            <Button icon={Plus} onClick={() => setRecording({ transaction_type: 'issuance', to: person })}>
              {t('ledger.issue', 'Issue shares')}
            </Button>
          </>
        )
      }
      menu={
        canEdit
          ? [{ label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void remove() }]
          : undefined
      }
      details={
        <HolderDetails
          holder={holder}
          save={canEdit ? (changes) => update.mutateAsync({ ...changes, id }) : undefined}
        />
      }
      firstTab={t('tab.overview', 'Overview')}
    >
      <div className="grid gap-8">
        <Holdings holder={holder} />
        <Grants holderId={id} />
        <Certificates holder={holder} />
        <Ledger holderId={id} />
        <RecordTimeline kind="stakeholder" recordId={id} />
      </div>
      {recording && <TransactionDialog start={recording} onClose={() => setRecording(undefined)} />}
    </RecordPage>
  )
}

const row = 'flex items-center gap-3 py-2 text-sm'

function Holdings({ holder: { cap_table_entries: holdings } }: { holder: HolderRecord }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  return (
    <section aria-labelledby="holdings">
      <h2 id="holdings" className="text-sm font-semibold">
        {t('shares', 'Shares')}
      </h2>
      {holdings.length === 0 && (
        <p className="mt-2 text-sm text-muted-foreground">{t('holder.noShares', 'No shares')}</p>
      )}
      <ul className="divide-y">
        {holdings.map(({ id, share_class, share_class_id, shares_owned }) => (
          <li key={id} className={row}>
            <Link to={`${classList.href}/${share_class_id}`} className="touch-target relative flex-1 hover:underline">
              {share_class}
            </Link>
            <span className="tnum font-medium">{count(shares_owned)}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}

function Grants({ holderId }: { holderId: string }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const grants = useQuery(holderGrantsQuery(holderId)).data
  if (!grants?.length) return null
  return (
    <section aria-labelledby="holder-grants">
      <h2 id="holder-grants" className="text-sm font-semibold">
        {t('tab.grants', 'Grants')}
      </h2>
      <ul className="divide-y">
        {grants.map(({ id, shares_granted, grant_date, status }) => (
          <li key={id} className={row}>
            <Link
              to={`${grantList.href}/${id}`}
              className="touch-target relative tnum flex-1 font-medium hover:underline"
            >
              {count(shares_granted)}
            </Link>
            <StateBadge states={grantStates} state={grantState(status)} stored={status} />
            <span className="w-24 text-end text-muted-foreground">
              <Day value={grant_date} />
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}

function Ledger({ holderId }: { holderId: string }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  return (
    <section aria-labelledby="holder-ledger">
      <h2 id="holder-ledger" className="text-sm font-semibold">
        {t('tab.ledger', 'Ledger')}
      </h2>
      <QueryView
        query={useQuery(holderLedgerQuery(holderId))}
        size="panel"
        errorTitle={t('ledger.failed', 'The ledger could not be loaded')}
        empty={<p className="mt-2 text-sm text-muted-foreground">{t('ledger.none', 'Nothing in the ledger yet')}</p>}
      >
        {(lines) => (
          <ul className="divide-y">
            {lines.map((line) => (
              <li key={line.id} className={row}>
                <span className="min-w-0 flex-1 truncate">
                  <LineKind line={line} />
                  <span className="text-muted-foreground">
                    {' · '}
                    {line.share_class?.class_name}
                  </span>
                </span>
                <span className="tnum font-medium">
                  {line.from_stakeholder_id === holderId ? '−' : ''}
                  {count(line.shares)}
                </span>
                <span className="w-24 text-end text-muted-foreground">
                  <Day value={line.transaction_date} />
                </span>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </section>
  )
}
