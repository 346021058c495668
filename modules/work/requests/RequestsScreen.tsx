/*
 * Shows the requests of one workspace as a board, as a table, or as the person's own overview, and
 * opens one request, a new one or a task draft on top. The address holds which request is open,
 * and the list state decides the view and filters. Both feed the links, tabs and queries, so a
 * change goes to the address or the list control first and the screen follows from it. A drop on
 * the board goes through one function, which picks a mutation, a task draft or a message.
 */
import { useQuery } from '@tanstack/react-query'
import { Inbox, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { TaskDialog } from '~/modules/work/services/TaskDialog'
import type { TaskDraft } from '~/modules/work/services/taskDraft'
import { usePriorities } from '~/shared/flow/tasks/usePriorities'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Person } from '~/shared/people/Person'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { text } from '~/packages/core/text'
import { BoardDisplay } from './BoardDisplay'
import { MyRequests } from './MyRequests'
import { NewRequestDialog } from './NewRequestDialog'
import { RequestBoard } from './RequestBoard'
import { RequestFigures } from './RequestFigures'
import { RequestSheet } from './RequestSheet'
import { requestList, requestStatuses, taskOfRequest, waitsForApproval, type AskedWork } from './requests'
import { requestsPageQuery, requestTypesQuery, type ListedRequest } from './requestsData'
import { SlaBadge } from '~/modules/work/services/SlaBadge'
import { useBoardPreferences } from './useBoardPreferences'
import { useRequestChanges } from './useRequestChanges'
import { useRequestRights } from './useRequestRights'
import { AddButton } from '~/modules/work/services/AddButton'
import { ViewChoice } from '~/shared/records/ViewChoice'

/**
 * Gives "status=completed&status=rejected&status=closed": the name is repeated once for each
 * value. In the link handed to MyRequests this status filter also makes isMine false, so that link
 * leads to the table and not back to the same overview.
 */
const closedOnes = ['completed', 'rejected', 'closed'].map((status) => `status=${status}`).join('&')

/** Work that people ask of each other, and what becomes of it. */
export function RequestsScreen() {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const control = useRecordList(requestList)
  const { state, change: narrow } = control
  const [params, setParams] = useSearchParams()
  // A missing parameter reads as null and becomes undefined here. An empty one, as in "?request=",
  // counts as nothing open, since the checks below ask for a truthy id.
  const openId = params.get('request') ?? undefined
  const board = useBoardPreferences()
  // This query is enabled in the list view alone. On the board it stays idle, and the table that
  // uses it is not rendered.
  const page = useQuery(requestsPageQuery(workspaceId, state))
  // Until the types have arrived the list is empty, so the filter for them has no choices yet but
  // the bar can already be drawn.
  const { data: types = [] } = useQuery(requestTypesQuery(workspaceId))
  const priorities = usePriorities()
  const { accept, change } = useRequestChanges()
  const { canMakeTask } = useRequestRights()
  // Undefined means that no task dialog is shown. A draft both opens the dialog and fills it, and
  // closing sets it back to undefined.
  const [escalated, setEscalated] = useState<Partial<TaskDraft>>()
  /** The last one that was sent, which opens when its dialog closes. */
  const sent = useRef<string>(undefined)

  // Opens a request, or closes the sheet when given undefined. The remembered id is cleared first,
  // or closing a later, unsent dialog would open the earlier request again. Taking out "new" and
  // "comment" as well leaves no trace of the dialog or of a comment that belonged to another
  // request, while filters and view stay in the address.
  const open = (id: string | undefined) => {
    sent.current = undefined
    setParams((before) => {
      for (const name of ['request', 'comment', 'new']) before.delete(name)
      if (id) before.set('request', id)
      return before
    })
  }
  // Works on a copy, because params is the object the rest of this render reads. The copy keeps
  // filters and view, so following a link changes just the open request. With
  // "?view=list&request=a&comment=c" the link for b is "?view=list&request=b".
  const hrefOf = ({ id }: { id: string }) => {
    const next = new URLSearchParams(params)
    next.set('request', id)
    next.delete('comment')
    return `?${next}`
  }
  // Writes nothing yet: it fills the draft with the request's words and this person, and the
  // dialog takes over from there. The sheet and the board both come through here.
  const escalate = (request: AskedWork) => setEscalated(taskOfRequest(request, userId))
  // Decides what a card dropped on another column means. From new to accepted goes through the
  // accept mutation; moving an escalated request back to accepted is an ordinary change of status,
  // as is each remaining move other than to escalated.
  const move = (request: ListedRequest, status: string) => {
    if (status === 'accepted' && request.status === 'new') accept.mutate(request.id)
    else if (status === 'escalated') {
      // A drop on escalated changes no status here, it opens the task dialog. When that is
      // refused, the missing approval is named before the missing right: somebody who lacks both
      // reads that the request waits.
      if (canMakeTask(request) && !waitsForApproval(request)) return escalate(request)
      showToast({
        kind: 'info',
        title: waitsForApproval(request)
          ? t('requests.waitsFirst', 'This request waits for an approval')
          : t('requests.notYourTask', 'Only the people around this request can make a task of it'),
        text: request.title,
      })
    } else change.mutate({ changes: [{ id: request.id, status }] })
  }

  // The two person filters are taken out so that a tab can replace them. The status stays among
  // the others, where the next line looks for it.
  const { requested_by, assigned_to, ...others } = state.filters
  // Joining compares the whole list at once: one id equal to the person's own matches, while two
  // ids give "a,b" and do not. With a status chosen it is an ordinary filtered list and not the
  // overview.
  const isMine = requested_by?.join() === userId && !others.status
  // Being the asker is tested first, so a list narrowed to the same person on both sides, with no
  // status, stands under "mine". A combination that fits neither tab falls back to "all".
  const scope = isMine ? 'mine' : assigned_to?.join() === userId ? 'forMe' : 'all'
  // What each tab adds to the remaining filters. "All" adds nothing, which removes both person
  // filters, because they are already missing from what it is merged into.
  const scopes = { all: {}, forMe: { assigned_to: [userId] }, mine: { requested_by: [userId] } }
  const add = (
    <Button variant="primary" icon={Plus} onClick={() => control.openNew()}>
      {t('requests.newTitle', 'New request')}
    </Button>
  )
  // The board gets this when nothing is narrowed, so a search without results does not claim that
  // there are no requests. The table gets it always, together with separate words for no match.
  const empty = (
    <EmptyState
      icon={Inbox}
      title={t('requests.empty', 'No requests')}
      text={t('requests.use', 'Ask colleagues for something, and see what becomes of it')}
      actions={add}
    />
  )
  // While a request is open the content gives up 440 pixels at its end side on large screens, so
  // the list stays readable beside that strip.
  return (
    <div className={classes('flex min-h-0 min-w-0 flex-1', openId && 'bg-background lg:pe-[440px]')}>
      <Page
        title={t('requests.title', 'Requests')}
        ground={state.view === 'board' ? 'paper' : 'sheet'}
        scrolls={false}
        actions={
          <>
            {!isMine && <ViewChoice control={control} />}
            <AddButton label={t('requests.newTitle', 'New request')} onClick={() => control.openNew()} />
          </>
        }
      >
        <Tabs
          isPageWide
          label={t('requests.whose', 'Whose requests')}
          tabs={[
            { value: 'all', label: t('requests.all', 'All') },
            { value: 'forMe', label: t('requests.forMe', 'For me') },
            { value: 'mine', label: t('requests.mine', 'Mine') },
          ]}
          value={scope}
          onChange={(next) => narrow({ filters: { ...others, ...scopes[next] } })}
        />
        {isMine ? (
          <MyRequests hrefOf={hrefOf} closedHref={`?requested_by=${userId}&${closedOnes}&view=list`} />
        ) : (
          <>
            <FeatureParts place="requests" recordId={workspaceId} isQuiet />
            <ListBar
              control={control}
              searchLabel={t('requests.search', 'Search requests')}
              options={{
                request_type_id: types.map(({ id, name }) => ({ value: id, label: name })),
                priority: priorities,
              }}
              end={state.view === 'board' ? <BoardDisplay {...board} /> : undefined}
            />
            {state.view === 'board' && <RequestFigures state={state} mode={board.statsMode} />}
            {state.view === 'board' ? (
              <RequestBoard
                columns={board.columns}
                state={state}
                hrefOf={hrefOf}
                openId={openId}
                onMove={move}
                empty={!control.isNarrowed && empty}
              />
            ) : (
              <RecordTable
                control={control}
                query={page}
                columns={columnsWith(hrefOf)}
                label={t('requests.title', 'Requests')}
                nameOf={({ title }) => title}
                listRow={(request) => ({
                  href: hrefOf(request),
                  title: request.title,
                  end: <TimeLeft request={request} />,
                  detail: [request.request_number, request.type?.name].filter(Boolean).join(' · '),
                  badge: <Status status={request.status} />,
                })}
                empty={empty}
                noMatch={t('requests.noMatch', 'No requests match')}
                failed={t('requests.failed', 'Requests could not be loaded')}
              />
            )}
          </>
        )}
        {openId && <RequestSheet id={openId} onClose={() => open(undefined)} onEscalate={escalate} />}
        {control.newWith !== undefined && (
          <NewRequestDialog
            onClose={() => (sent.current ? open(sent.current) : control.closeNew())}
            onSent={(id) => (sent.current = id)}
          />
        )}
        {escalated && <TaskDialog projectId={null} start={escalated} onClose={() => setEscalated(undefined)} />}
      </Page>
    </div>
  )
}

/**
 * Finds label and colour by id. A status that is null or not in the list finds nothing, and then
 * nothing is drawn instead of an empty mark.
 */
function Status({ status }: { status: string | null }) {
  const { t } = useTranslation('work')
  const known = requestStatuses.find(({ id }) => id === status)
  return (
    known && (
      <span className="inline-flex items-center gap-2">
        <StatusMark color={known.color} />
        {t(known.label.key, known.label.english)}
      </span>
    )
  )
}

/**
 * What is over has no time left, so these three statuses give false, which React draws as nothing.
 * A null status still shows the badge.
 */
const TimeLeft = ({ request: { status, sla_deadline } }: { request: ListedRequest }) =>
  status !== 'completed' && status !== 'closed' && status !== 'rejected' && <SlaBadge compact dueAt={sla_deadline} />

/**
 * A function and not a constant, because the title links depend on the address of the moment.
 * Columns with a sort name the database column to order by; the others carry none.
 */
const columnsWith = (hrefOf: (request: { id: string }) => string): RecordColumn<ListedRequest>[] => [
  {
    id: 'title',
    label: text('work:name', 'Title'),
    sort: 'title',
    width: 260,
    grow: 3,
    cell: (request) => (
      <span className="font-medium">
        <RecordLink name={request.title} href={hrefOf(request)} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'number',
    label: text('work:reference', 'No.'),
    sort: 'request_number',
    width: 100,
    grow: 0,
    cell: ({ request_number }) => <span className="tnum text-muted-foreground">{request_number}</span>,
  },
  { id: 'status', label: text('work:status', 'Status'), width: 128, cell: ({ status }) => <Status status={status} /> },
  { id: 'type', label: text('work:requests.type', 'Kind'), width: 120, cell: ({ type }) => type?.name },
  {
    id: 'time',
    label: text('work:requests.timeLeft', 'Time left'),
    width: 140,
    cell: (request) => <TimeLeft request={request} />,
  },
  {
    id: 'assigned',
    label: text('work:assignedTo', 'Assigned to'),
    width: 160,
    cell: ({ assigned_to }) => <Person id={assigned_to} />,
  },
  {
    id: 'requested_at',
    label: text('work:requests.asked', 'Asked'),
    sort: 'requested_at',
    width: 118,
    // Without a date the cell stays empty and Day is not rendered at all.
    cell: ({ requested_at }) => requested_at && <Day value={requested_at} />,
  },
]
