import { useQuery } from '@tanstack/react-query'
import { Phone, Plus, Settings } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { callerName } from '~/modules/phones/services/calls/calls'
import { openPhone } from '~/modules/phones/services/calls/askedCall'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Screen } from '~/shared/nav/feature'
import { ListBar } from '~/shared/records/ListBar'
import { readListState } from '~/shared/records/recordList'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { callCountsQuery, callKindNames, callKinds, callList, callQuery, callsPageQuery, kindOf } from './callList'
import { CallSheet } from './CallSheet'
import { CallStatusBadge } from './CallStatusBadge'
import { callTableColumns } from './callTableColumns'
import { useSoftphone } from './softphone/softphone'

const LogCallDialog = nextPart(() => import('./LogCallDialog').then((file) => file.LogCallDialog))
const CallSettings = nextPart(() => import('./settings/CallSettings').then((file) => file.CallSettings))

/** The calls of the workspace, whoever made them. */
export function CallsScreen() {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(callList)
  const { state, setFilter, openNew, closeNew, newWith, isNarrowed } = control
  const [params, setParams] = useSearchParams()
  const calls = useQuery(callsPageQuery(workspaceId, state))
  const { data: counts } = useQuery(callCountsQuery(workspaceId))
  const kind = kindOf(state)
  const openId = params.get('call')
  const onPage = calls.data?.data.find(({ id }) => id === openId)
  // A link may lead to one that stands on another page.
  const { data: elsewhere } = useQuery(callQuery(onPage || !calls.data ? null : openId))
  const open = onPage ?? (openId ? elsewhere : undefined)
  const { isDrawerOpen, talk } = useSoftphone()
  const withParam = (name: string, value: string | null) => {
    const next = new URLSearchParams(params)
    if (value === null) next.delete(name)
    else next.set(name, value)
    return next
  }
  const hrefOf = ({ id }: { id: string }) => `?${withParam('call', id)}`
  const columns = callTableColumns(hrefOf)
  const logCall = (
    <Button icon={Plus} onClick={() => openNew()}>
      {t('log.title', 'Log a call')}
    </Button>
  )
  const callSomebody = <HeaderButton icon={Phone} label={t('phone.call', 'Call')} onClick={openPhone} />
  return (
    <Page
      title={t('title', 'Calls')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <IconButton
            icon={Settings}
            label={t('settings.title', 'Call settings')}
            onClick={() => setParams(withParam('openCallSettings', '1'), { replace: true })}
          />
          {logCall}
          {!isDrawerOpen && !talk && callSomebody}
        </>
      }
    >
      <div className="px-4 md:px-6 [&_[role=tablist]]:border-b-0">
        <Tabs
          label={t('title', 'Calls')}
          value={kind}
          onChange={(next) => setFilter('kind', next === 'all' ? [] : [next])}
          tabs={callKinds.map((value) => ({
            value,
            label: t(callKindNames[value].key, callKindNames[value].english),
            count: counts?.[value],
          }))}
        />
      </div>
      <ListBar control={control} searchLabel={t('search', 'Search calls')} columns={columns} without={['kind']} />
      <RecordTable
        control={control}
        query={calls}
        columns={columns}
        total={state.search ? undefined : counts?.[kind]}
        label={t('title', 'Calls')}
        nameOf={callerName}
        openId={open?.id}
        listRow={(call) => ({
          href: hrefOf(call),
          mark: <Avatar name={callerName(call)} url={call.contact?.avatar_url} size={36} />,
          title: callerName(call),
          end: <Moment value={call.created_at} />,
          detail: call.contact && call.company?.name,
          badge: <CallStatusBadge call={call} />,
        })}
        empty={
          <EmptyState
            icon={Phone}
            title={t('empty', 'No calls yet')}
            text={t('emptyText', 'Call customers from the browser, and find here what was said')}
            actions={
              <>
                {logCall}
                {callSomebody}
              </>
            }
          />
        }
        noMatch={
          isNarrowed && kind !== 'all' && !state.search ? t('noneOfKind', 'None here') : t('noMatch', 'No calls match')
        }
        failed={t('failed', 'Calls could not be loaded')}
      />
      {open && (
        <CallSheet key={open.id} call={open} onClose={() => setParams(withParam('call', null), { replace: true })} />
      )}
      {newWith !== undefined && <LogCallDialog onClose={closeNew} />}
      {params.has('openCallSettings') && (
        <CallSettings onClose={() => setParams(withParam('openCallSettings', null), { replace: true })} />
      )}
    </Page>
  )
}

CallsScreen.readFirst = ((queryClient, workspaceId, address) => {
  void queryClient.prefetchQuery(callsPageQuery(workspaceId, readListState(callList, address)))
  void queryClient.prefetchQuery(callCountsQuery(workspaceId))
}) satisfies Screen['readFirst']
