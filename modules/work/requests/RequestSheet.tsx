import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Check, ListPlus, SearchX, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Attachments } from '~/shared/flow/tasks/Attachments'
import { CommentText } from '~/modules/work/services/CommentText'
import { NewComment } from '~/modules/work/services/NewComment'
import type { Attachment } from '~/shared/flow/tasks/useAttachments'
import { useImpacts, usePriorities } from '~/shared/flow/tasks/usePriorities'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { notifyEntityMentions } from '~/shared/flow/mentions/notifyEntityMentions'
import { CommentRow } from '~/shared/people/CommentRow'
import { Person } from '~/shared/people/Person'
import { ChoiceProperty, DayProperty, LongTextProperty, PersonProperty } from '~/shared/records/properties'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Property } from '~/shared/ui/Property'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { mentionedIn } from '~/shared/writing/comments/mentions'
import { requestAddress, requestCategories, requestStatuses, waitsForApproval } from './requests'
import { requestDetailsQuery, type RequestDetails } from './requestsData'
import { RequestSlaBadges } from '~/modules/work/services/SlaBadge'
import { useRequestChanges, type WorkRequest } from './useRequestChanges'
import { useRequestRights } from './useRequestRights'
import { MarkedText } from '~/shared/ui/MarkedText'

type Props = { id: string; onClose: () => void; onEscalate: (request: WorkRequest) => void }

/** What somebody asks for, what became of it so far, and what people say about it. */
export function RequestSheet({ id, onClose, onEscalate }: Props) {
  const { t } = useTranslation('work')
  const query = useQuery(requestDetailsQuery(id))
  const request = query.data
  return (
    <Sheet
      title={request?.request_number ?? t('requests.one', 'Request')}
      isModal={false}
      onClose={onClose}
      footer={request && <RequestComment key={id} request={request} />}
    >
      <QueryView query={query} size="panel" errorTitle={t('requests.failedOne', 'The request could not be loaded')}>
        {(details) =>
          details ? (
            <div key={details.id} className="grid gap-5 p-4">
              <RequestFields request={details} onEscalate={onEscalate} />
              <RequestHistory request={details} />
            </div>
          ) : (
            <EmptyState
              icon={SearchX}
              size="panel"
              title={t('requests.gone', 'This request is not here')}
              text={t('requests.goneWhy', 'It was deleted, or it belongs to another workspace')}
            />
          )
        }
      </QueryView>
    </Sheet>
  )
}

function RequestFields({ request, onEscalate }: { request: RequestDetails; onEscalate: Props['onEscalate'] }) {
  const { t } = useTranslation('work')
  const userId = useUserId()
  const rights = useRequestRights()
  const priorities = usePriorities()
  const impacts = useImpacts()
  const { accept, change, update } = useRequestChanges()
  const { id, status, requested_by, assigned_to } = request
  const canEdit = rights.canEdit(request)
  const isWaiting = waitsForApproval(request)
  const known = requestStatuses.find((one) => one.id === status)
  const { category, custom_fields, attachments, tags } = jsonObject(request.ai_metadata)
  const about = requestCategories.find(({ id: one }) => one === category)?.label
  const values = jsonObject(custom_fields ?? null)
  const words = Array.isArray(tags) ? tags.filter((tag) => typeof tag === 'string') : []
  const save = <Value,>(toValues: (value: Value) => Partial<WorkRequest>) =>
    canEdit ? (value: Value) => update.mutateAsync({ id, ...toValues(value) }) : undefined
  const set = (next: Partial<WorkRequest>) => change.mutate({ changes: [{ id, ...next }] })
  const isOpen = status === 'new' || status === 'accepted' || status === 'escalated'
  return (
    <>
      <header className="grid gap-2">
        <h3 className="heading text-xl wrap-anywhere">{request.title}</h3>
        <div className="flex flex-wrap items-center gap-1.5">
          {known && (
            <StatusBadge status={known.id} variant={known.tone} label={t(known.label.key, known.label.english)} />
          )}
          {isWaiting && <StatusBadge status="pending" label={t('waits', 'Waits for approval')} />}
          {isOpen && (
            <RequestSlaBadges
              responseDueAt={status === 'new' ? request.sla_response_due_at : null}
              resolutionDueAt={request.sla_deadline}
            />
          )}
        </div>
        <div className="mt-1 flex flex-wrap gap-2 empty:hidden">
          {isWaiting && rights.canDecide(request) && (
            <>
              <Button variant="primary" icon={Check} onClick={() => set({ approval_status: 'approved' })}>
                {t('requests.approve', 'Approve')}
              </Button>
              <Button icon={X} onClick={() => set({ approval_status: 'rejected' })}>
                {t('requests.reject', 'Reject')}
              </Button>
            </>
          )}
          {status === 'new' && !isWaiting && (
            <Button
              variant={requested_by === userId ? 'secondary' : 'primary'}
              loading={accept.isPending}
              onClick={() => accept.mutate(id)}
            >
              {t('requests.take', 'Assign to me')}
            </Button>
          )}
          {rights.canMakeTask(request) && !isWaiting && (status === 'new' || status === 'accepted') && (
            <Button icon={ListPlus} onClick={() => onEscalate(request)}>
              {t('requests.makeTask', 'Make a task')}
            </Button>
          )}
          {canEdit && (status === 'accepted' || status === 'escalated') && (
            <Button icon={Check} onClick={() => set({ status: 'completed' })}>
              {t('requests.complete', 'Complete')}
            </Button>
          )}
          {canEdit && isOpen && (!isWaiting || requested_by === userId) && (
            <Button variant="ghost" onClick={() => set({ status: 'closed' })}>
              {t('requests.close', 'Close')}
            </Button>
          )}
        </div>
      </header>
      <dl>
        <Property label={t('requests.type', 'Kind')} value={request.type?.name ?? ''} show={(name) => name} />
        {about && (
          <Property
            label={t('requests.category', 'Category')}
            value={about}
            show={({ key, english }) => t(key, english)}
          />
        )}
        <PersonProperty label={t('requests.from', 'Asked by')} value={requested_by} />
        <PersonProperty
          label={t('assignedTo', 'Assigned to')}
          value={assigned_to}
          save={save((next: string | null) => ({ assigned_to: next }))}
        />
        <ChoiceProperty
          label={t('priority', 'Priority')}
          value={request.priority}
          options={priorities}
          show={(value) => priorities.find((one) => one.value === value)?.label}
          save={save((priority: string | null) => ({ priority }))}
        />
        <ChoiceProperty
          label={t('requests.impact', 'Impact')}
          value={request.impact}
          options={impacts}
          show={(value) => impacts.find((one) => one.value === value)?.label}
          save={save((impact: string | null) => ({ impact }))}
        />
        <DayProperty
          label={t('due', 'Due')}
          value={request.due_at?.slice(0, 10) ?? null}
          save={save((due_at: string | null) => ({ due_at }))}
        />
        {request.type?.fields.map(({ field_name, field_label }) => (
          <Property
            key={field_name}
            label={field_label}
            value={values[field_name] ?? ''}
            show={(value) =>
              typeof value === 'object'
                ? ''
                : value === true
                  ? t('yes', 'Yes')
                  : value === false
                    ? t('no', 'No')
                    : String(value)
            }
          />
        ))}
        {words.length > 0 && (
          <Property
            label={t('tags', 'Tags')}
            value={words}
            show={() => (
              <span className="flex flex-wrap gap-1">
                {words.map((tag) => (
                  <Tag key={tag}>{tag}</Tag>
                ))}
              </span>
            )}
          />
        )}
        <LongTextProperty
          draftOf={request.id}
          label={t('description', 'Description')}
          value={request.description}
          save={save((description: string | null) => ({ description }))}
        />
        {request.links.map(({ linked_entity_id }) => (
          <Property
            key={linked_entity_id}
            isLink
            label={t('nav:task', 'Task')}
            value={linked_entity_id}
            show={(taskId) => (
              <TextLink to={`/essentials/flow/projects/all?task=${taskId}`}>
                {t('requests.openTask', 'Open the task made of this')}
              </TextLink>
            )}
          />
        ))}
      </dl>
      <Attachments files={(attachments ?? []) as Attachment[]} />
    </>
  )
}

function RequestHistory({ request }: { request: RequestDetails }) {
  const { t } = useTranslation('work')
  return (
    <section className="border-t pt-4">
      <h3 className="text-sm font-semibold">{t('activity', 'Activity')}</h3>
      <ul className="mt-3 grid gap-3">
        <HistoryLine
          by={request.requested_by}
          at={request.created_at}
          text={t('requests.askedThis', '<b>{{who}}</b> asked for this')}
        />
        {request.updates.map((update) => {
          if (update.update_type === 'comment') {
            return (
              <CommentRow key={update.id} authorId={update.created_by} createdAt={update.created_at}>
                <CommentText id={update.id} text={update.message} />
                <Attachments files={(update.attachments ?? []) as Attachment[]} />
              </CommentRow>
            )
          }
          const status = requestStatuses.find(({ id }) => id === update.new_status)
          return (
            <HistoryLine
              key={update.id}
              by={update.created_by}
              at={update.created_at}
              text={
                update.new_status === 'approved'
                  ? t('requests.approvedThis', '<b>{{who}}</b> approved this')
                  : t('log.statusTo', '<b>{{who}}</b> changed status to {{status}}')
              }
              status={status ? t(status.label.key, status.label.english) : update.message}
            />
          )
        })}
      </ul>
    </section>
  )
}

type HistoryProps = { by: string | null; at: string; text: string; status?: string }

function HistoryLine({ by, at, text, status }: HistoryProps) {
  return (
    <li className="flex items-center gap-2 text-sm">
      <span className="min-w-0 flex-1">
        <MarkedText
          text={text}
          values={{ who: <Person id={by} />, status }}
          marks={{ b: <b className="font-medium" /> }}
        />
      </span>
      <span className="shrink-0 text-xs text-subtle-foreground">
        <Day value={at} />
      </span>
    </li>
  )
}

function RequestComment({ request: { id, workspace_id, title } }: { request: RequestDetails }) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  return (
    <NewComment
      key={id}
      place={`${workspace_id}/hub_work_requests/${id}`}
      onSend={async ({ id: commentId, content, attachments }) => {
        const row = {
          id: commentId,
          workspace_id,
          request_id: id,
          update_type: 'comment',
          message: content,
          attachments,
        }
        await backendClient.from('work_request_updates').upsert(row).throwOnError()
        void notifyEntityMentions({
          workspaceId: workspace_id,
          entityType: 'request',
          entityId: id,
          entityLabel: t('requests.aRequest', 'request'),
          entityName: title,
          commentId,
          commentHtml: content,
          mentions: mentionedIn(content),
          targetUrl: `${requestAddress(id)}&comment=${commentId}`,
        })
        await queryClient.invalidateQueries({ queryKey: ['request-details', id] })
      }}
    />
  )
}
