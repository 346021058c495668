import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Ban, Copy, FileText, LogOut, Pause, Play } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { StateBadge } from '~/shared/records/states'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { CancelGrant } from './CancelGrant'
import { DuplicateGrant } from './DuplicateGrant'
import { canEnd, exercisable, grantList, grantState, grantStates, isVesting, papersHref } from './equity'
import { grantQuery, grantsPageQuery, vestingQuery, type ListedGrant } from './equityData'
import { ExerciseOptions } from './ExerciseOptions'
import { GrantDetails } from './GrantDetails'
import { TerminateGrant } from './TerminateGrant'
import { useEquityRights, useShareFormat } from './useEquity'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useEquityGrants } from './useEquityGrants'
import { useGrantChanges } from './useEquityRecords'
import { wholeShares } from './vesting'
import { VestingChart } from './VestingChart'
import { VestingTable } from './VestingTable'

export function GrantScreen() {
  const { t } = useTranslation('equity')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(grantQuery(useWorkspaceId(), id))}
      alongside={useQuery(vestingQuery(id))}
      failed={t('grant.oneFailed', 'This grant could not be loaded')}
      missing={t('grant.missing', 'This grant does not exist, or you do not have access')}
      list={grantList}
    >
      {(grant) => <GrantPage key={grant.id} grant={grant} />}
    </RecordView>
  )
}

function GrantPage({ grant }: { grant: ListedGrant }) {
  const { t } = useTranslation('equity')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  useCompanyOf(grant)
  const { canEdit } = useEquityRights()
  const { whole } = useShareFormat()
  const { update } = useGrantChanges()
  const { pauseVesting, resumeVesting } = useEquityGrants()
  const [opened, setOpened] = useState<'exercise' | 'cancel' | 'terminate' | 'duplicate'>()
  const close = () => setOpened(undefined)
  const events = useQuery(vestingQuery(grant.id))
  const { id, status, grantee_name, shares_granted, vesting_start_date, entity_id } = grant
  const values = { name: grantee_name ?? '', shares: whole(shares_granted) }
  return (
    <RecordPage
      kind="equity_grant"
      id={id}
      title={
        grant.grant_type === 'option'
          ? t('grant.ofOptions', '{{name}}, {{shares}} options', values)
          : t('grant.ofShares', '{{name}}, {{shares}} shares', values)
      }
      badge={<StateBadge states={grantStates} state={grantState(status)} stored={status} />}
      list={grantList}
      readPage={(state) => queryClient.fetchQuery(grantsPageQuery(entity_id, state))}
      actions={
        canEdit && (
          <>
            {isVesting(status) && (
              <Button icon={Pause} loading={pauseVesting.isPending} onClick={() => pauseVesting.mutate(id)}>
                {t('grant.pause', 'Pause')}
              </Button>
            )}
            {status === 'paused' && (
              <Button icon={Play} loading={resumeVesting.isPending} onClick={() => resumeVesting.mutate(id)}>
                {t('grant.resume', 'Resume')}
              </Button>
            )}
            {exercisable(grant) > 0 && (
              <Button variant="primary" onClick={() => setOpened('exercise')}>
                {t('grant.exercise', 'Record exercise')}
              </Button>
            )}
          </>
        )
      }
      menu={
        canEdit
          ? [
              { label: t('grant.duplicate', 'Duplicate'), icon: Copy, onSelect: () => setOpened('duplicate') },
              { label: t('paper.write', 'Write a document'), icon: FileText, href: `${papersHref}?grant=${id}` },
              canEnd(status) && {
                label: t('grant.leaves', 'End for somebody who leaves'),
                icon: LogOut,
                onSelect: () => setOpened('terminate'),
              },
              (isVesting(status) || status === 'paused') && {
                label: t('grant.cancel', 'Cancel grant'),
                icon: Ban,
                danger: true,
                onSelect: () => setOpened('cancel'),
              },
            ]
          : undefined
      }
      details={
        <GrantDetails
          grant={grant}
          events={events.data ?? []}
          save={canEdit ? (changes) => update.mutateAsync({ ...changes, id }) : undefined}
        />
      }
      firstTab={t('vesting.title', 'Vesting')}
    >
      <div className="grid gap-8">
        <QueryView
          query={events}
          skeleton={<Skeleton rows={16} />}
          errorTitle={t('vesting.failed', 'The vesting days could not be loaded')}
        >
          {(list) => (
            <section aria-labelledby="vesting">
              <h2 id="vesting" className="text-sm font-semibold">
                {t('vesting.title', 'Vesting')}
              </h2>
              {list.some((event) => event.status !== 'cancelled') && (
                <VestingChart
                  start={vesting_start_date}
                  granted={shares_granted}
                  steps={list.map((event) => ({
                    day: event.vesting_date,
                    total: wholeShares(event.cumulative_vested),
                    isCliff: event.is_cliff,
                    status: event.status,
                  }))}
                />
              )}
              <VestingTable events={list} />
            </section>
          )}
        </QueryView>
        <RecordTimeline kind="equity_grant" recordId={id} />
      </div>
      {opened === 'exercise' && <ExerciseOptions grant={grant} onClose={close} />}
      {opened === 'cancel' && <CancelGrant grant={grant} onClose={close} />}
      {opened === 'terminate' && <TerminateGrant grant={grant} onClose={close} />}
      {opened === 'duplicate' && (
        <DuplicateGrant
          grant={grant}
          onClose={close}
          onMade={(made) => {
            close()
            void navigate(`${grantList.href}/${made}`)
          }}
        />
      )}
    </RecordPage>
  )
}
