import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  isSolved,
  knownStatus,
  priorityNames,
  ticketPriorities,
  ticketStatuses,
  type TicketPriority,
} from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { ChoiceProperty, PersonProperty, TextProperty } from '~/shared/records/properties'
import { useStateOptions } from '~/shared/records/states'
import { classes } from '~/shared/ui/classes'
import type { Option } from '~/shared/ui/options'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Property } from '~/shared/ui/Property'
import { Tag } from '~/shared/ui/Tag'
import { productChannel } from '~/shared/feedback/productReports'
import { PropertyList } from '~/shared/ui/PropertyList'
import { describeStatus } from '~/shared/ui/statuses'
import { safeLink } from '~/shared/ui/safeLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { AiBadges } from '~/modules/support/tickets/AiBadges'
import { pipelinesQuery } from '~/modules/support/tickets/pipelines'
import { priorityOf, TicketStatusBadge } from '~/modules/support/tickets/TicketMarks'
import { writeSpan } from '~/modules/support/tickets/ticketTime'
import { ticketChannels } from '~/modules/support/tickets/ticketChannels'
import { useSupportTicketMutations } from '~/modules/support/tickets/useSupportTicketMutations'
import { useTicketCategories } from '~/modules/support/tickets/useTicketCategories'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { reportContext } from './reportContext'
import { detectLanguageCode } from './language'
import { MailsOfTicket } from './MailsOfTicket'
import type { TicketDetail } from './ticketDetail'

/** How long the customer may still have to wait. */
function TimeLeft({ ticket }: { ticket: TicketDetail }) {
  const { t, i18n } = useTranslation('support')
  const left = Date.parse(ticket.due_at ?? '') - useNow().getTime()
  if (isSolved(ticket) || Number.isNaN(left)) return null
  const isLate = left < 0
  const words = isLate
    ? ticket.first_response_at
      ? t('late.solve', '<b>{{time}}</b> overdue for a solution')
      : t('late.answer', '<b>{{time}}</b> overdue for a reply')
    : ticket.first_response_at
      ? t('left.solve', '<b>{{time}}</b> left to solve it')
      : t('left.answer', '<b>{{time}}</b> left to answer')
  return (
    <p className="mb-3 text-xs text-muted-foreground">
      <MarkedText
        text={words}
        marks={{
          b: <span className={classes('heading tnum text-2xl', isLate ? 'text-red-text' : 'text-foreground')} />,
        }}
        values={{ time: writeSpan(Math.abs(left), i18n.language, 2) }}
      />
    </p>
  )
}

export function TicketDetails({ ticket }: { ticket: TicketDetail }) {
  const { t, i18n } = useTranslation('support')
  const { canEdit } = useTicketRights()
  const { update } = useSupportTicketMutations()
  const statuses = useStateOptions(ticketStatuses)
  const categories = useTicketCategories()
  const { data: pipelines = [] } = useQuery(pipelinesQuery(useWorkspaceId()))
  const save = <Name extends 'status' | 'priority' | 'assigned_to' | 'category' | 'support_pipeline_stage_id'>(
    name: Name,
  ) => (canEdit ? (value: string | null) => update.mutateAsync({ id: ticket.id, [name]: value }) : undefined)
  const priorities: Option<TicketPriority>[] = priorityNames.map((value) => ({
    value,
    label: t(ticketPriorities[value].label.key, ticketPriorities[value].label.english),
    tone: ticketPriorities[value].tone,
  }))
  const stages = pipelines.flatMap(({ name: group, stages: all }) =>
    all.map(({ id, name }) => ({ value: id, label: name, group })),
  )
  const channel = ticketChannels[ticket.channel ?? '']
  const answeredAfter = ticket.first_response_at && Date.parse(ticket.first_response_at) - Date.parse(ticket.created_at)
  const notes = jsonText(jsonObject(ticket.custom_fields).resolution_notes)
  const { workspace, page, editor, device, locale } = reportContext(ticket.custom_fields)
  const language = locale ?? detectLanguageCode(ticket.description ?? '')?.toLowerCase()
  const plain = (label: string, value: string | null | undefined) =>
    value && <TextProperty label={label} value={value} />
  return (
    <>
      <TimeLeft ticket={ticket} />
      <p className="mb-2 flex flex-wrap gap-1.5 empty:hidden">
        <AiBadges ticket={ticket} />
      </p>
      <PropertyList>
        <TextProperty
          label={t('ticketBoard.subject', 'Subject')}
          value={ticket.subject}
          check={(subject) => (subject ? undefined : t('subjectless', 'Give the ticket a subject'))}
          save={canEdit ? (subject) => update.mutateAsync({ id: ticket.id, subject: subject ?? '' }) : undefined}
        />
        <ChoiceProperty
          isKey
          label={t('statusLabel', 'Status')}
          options={statuses}
          value={knownStatus(ticket.status) ?? null}
          show={(status) => <TicketStatusBadge status={status ?? ticket.status} />}
          save={save('status')}
        />
        <ChoiceProperty
          isKey
          label={t('ticketBoard.priority', 'Priority')}
          options={priorities}
          value={priorityOf(ticket.priority)}
          show={(priority) => {
            const { label, tone } = ticketPriorities[priorityOf(priority)]
            return <StatusBadge status={priority ?? ''} label={t(label.key, label.english)} variant={tone} />
          }}
          save={save('priority')}
        />
        <PersonProperty isKey label={t('assignee', 'Assignee')} value={ticket.assigned_to} save={save('assigned_to')} />
        <ChoiceProperty
          label={t('pipeline', 'Pipeline')}
          options={stages}
          value={ticket.support_pipeline_stage_id}
          show={() => [ticket.pipeline?.name, ticket.stage?.name].filter(Boolean).join(' › ')}
          save={stages.length > 0 ? save('support_pipeline_stage_id') : undefined}
        />
        <ChoiceProperty
          label={t('ticketBoard.category', 'Category')}
          options={categories}
          value={ticket.category}
          show={(category) =>
            categories.find(({ value }) => value === category)?.label ?? describeStatus(category ?? '').words
          }
          save={save('category')}
        />
        {language &&
          plain(t('language', 'Language'), new Intl.DisplayNames([i18n.language], { type: 'language' }).of(language))}
        {plain(t('workspace', 'Workspace'), workspace)}
        {page && <TextProperty label={t('report.page', 'Page')} value={page} hrefOf={safeLink} />}{' '}
        {plain(t('report.editor', 'Editor'), editor)}
        {plain(t('report.device', 'Device'), device)}
        {ticket.channel !== productChannel &&
          plain(t('channelLabel', 'Channel'), channel ? t(channel.key, channel.english) : ticket.channel)}
        {answeredAfter !== null &&
          plain(
            t('firstReply', 'First reply'),
            t('after', 'After {{time}}', { time: writeSpan(answeredAfter || 0, i18n.language) }),
          )}
        {plain(t('number', 'Number'), ticket.ticket_number)}
        <MailsOfTicket mails={ticket.mails} />
        {notes && (
          <TextProperty
            label={t('solution', 'Solution')}
            value={notes}
            save={
              canEdit
                ? (resolution_notes) => update.mutateAsync({ id: ticket.id, custom_fields: { resolution_notes } })
                : undefined
            }
          />
        )}
        {ticket.tags && ticket.tags.length > 0 && (
          <Property
            label={t('import.tags', 'Tags')}
            value={ticket.tags}
            show={(tags) => (
              <span className="flex flex-wrap gap-1">
                {tags.map((tag) => (
                  <Tag key={tag}>{tag}</Tag>
                ))}
              </span>
            )}
          />
        )}
      </PropertyList>
    </>
  )
}
