import { colon } from '~/packages/core/languages/colon'
import { CircleUserRound, Globe, KeyRound, Link2, MonitorSmartphone } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { useChangeText } from '~/shared/records/timeline/useChangeText'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TextLink } from '~/shared/ui/TextLink'
import { IconButton } from '~/shared/ui/IconButton'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'
import { AuditDetailRow } from './AuditDetailRow'
import { auditCategories, auditEntityLink, auditSentence, outsideActor } from './auditEvents'
import { auditResultBadge } from './auditResultBadge'
import { shownName } from './auditSummary'
import { copyAuditPermalink } from './copyAuditPermalink'
import { CopyIdChip } from './CopyIdChip'
import { userAgentWords } from './describeUserAgent'
import { signInMethodLabel } from './signInMethodLabel'
import type { UnifiedAuditEvent } from './unifiedEvent'
import { useAuditEventDetail, useRelatedAuditEvents } from './unifiedEventData'
import { useAuditSummary } from './useAuditSummary'
import { useAuditWords } from './useAuditWords'

export type AuditEventName = { id: string; source: string }

type Props = {
  event: AuditEventName
  onOpen: (event: AuditEventName) => void
  onClose: () => void
  /** Where all that a person did is listed. */
  personHref: (personId: string) => string
}

/** One event closely: what changed, from where it was done, and what else happened around it. */
export function AuditEventSheet({ event: { id, source }, onOpen, onClose, personHref }: Props) {
  const { t } = useTranslation('audit')
  const query = useAuditEventDetail(id, source)
  return (
    <Sheet
      title={t('event', 'Event')}
      isModal={false}
      onClose={onClose}
      actions={
        <IconButton
          icon={Link2}
          label={t('link.copy', 'Copy link')}
          onClick={() => copyAuditPermalink({ id, source }, t)}
        />
      }
    >
      <QueryView
        query={query}
        size="panel"
        skeleton={<Skeleton size="panel" rows={8} />}
        errorTitle={t('eventNotLoaded', 'This event could not be loaded')}
      >
        {(event) =>
          event ? (
            <EventDetails event={event} onOpen={onOpen} personHref={personHref} />
          ) : (
            <EmptyState
              size="panel"
              icon={Link2}
              title={t('eventMissing', 'This event is not here')}
              text={t('eventMissingText', 'It belongs to another workspace, or you may not see it.')}
            />
          )
        }
      </QueryView>
    </Sheet>
  )
}

const nameOf = ({ details }: UnifiedAuditEvent) => jsonText(details.entity_name) || jsonText(details.name)

/** What people call whoever did it: by their profile, else by the name that the line holds. */
function useActorName({ actor_id, details, action }: UnifiedAuditEvent): string {
  const { t } = useTranslation('audit')
  const { members, isLoading } = useWorkspaceMembers()
  const member = members.find(({ user_id }) => user_id === actor_id)
  const { profile } = useProfile(isLoading || member || !actor_id ? undefined : actor_id)
  return (
    outsideActor({ event_type: action }, t) ||
    member?.display_name ||
    profile?.display_name ||
    profile?.email ||
    jsonText(details.actor_name) ||
    (actor_id ? t('someone', 'Somebody') : t('nobody', 'Zorvex'))
  )
}

function EventDetails({ event, onOpen, personHref }: { event: UnifiedAuditEvent } & Omit<Props, 'event' | 'onClose'>) {
  const { t, i18n } = useTranslation('audit')
  const wordsOf = useAuditWords()
  const who = useActorName(event)
  const addressOf = useRecordAddress()
  const changeText = useChangeText({})
  const summaryOf = useAuditSummary()
  const { details, entity_type, entity_id, ip_address, user_agent } = event
  const told = {
    ...event,
    event_type: event.action,
    entity_name: shownName(nameOf(event), i18n.language),
  }
  const sentence = auditSentence(told)
  const href = auditEntityLink(entity_type, entity_id, told, addressOf)
  const [before, after] = [jsonObject(event.before_state), jsonObject(event.after_state)]
  const category = auditCategories.find(({ value }) => value === event.category)
  const method = signInMethodLabel(event, t)
  const name = told.entity_name || (href ? t('open', 'Open') : summaryOf(details))
  return (
    <div className="grid gap-5 px-4 py-4">
      <div>
        <p className="text-lg wrap-anywhere">
          {sentence ? (
            <MarkedText
              text={t(sentence.key, sentence.english)}
              values={{ who, name: told.entity_name }}
              marks={{ b: <b className="font-semibold" /> }}
            />
          ) : (
            <>
              <b className="font-semibold">{who}</b>
              {colon()}
              {wordsOf(told)}
            </>
          )}
        </p>
        <time dateTime={event.created_at} className="tnum text-sm text-muted-foreground">
          {new Date(event.created_at).toLocaleString(i18n.language, { dateStyle: 'long', timeStyle: 'medium' })}
        </time>
        {event.description && <p className="mt-2 text-sm">{event.description}</p>}
      </div>
      {Object.keys(after).length > 0 && (
        <Part title={t('changes', 'Changes')}>
          <ul className="grid gap-1 text-sm wrap-anywhere">
            {Object.entries(after).map(([field, to = null]) => (
              <li key={field}>{changeText({ field, to, from: before[field] ?? null })}</li>
            ))}
          </ul>
        </Part>
      )}
      <dl className="border-t pt-3">
        <AuditDetailRow label={t('record', 'Record')} value={href ? <TextLink to={href}>{name}</TextLink> : name} />
        {category && <AuditDetailRow label={t('kind', 'Kind')} value={t(category.label.key, category.label.english)} />}
        <AuditDetailRow label={t('howItEnded', 'Result')} value={auditResultBadge(event.result, t).label} />
        {method && <AuditDetailRow icon={KeyRound} label={t('signedInBy', 'Sign-in')} value={method} />}
        {user_agent && (
          <AuditDetailRow
            icon={MonitorSmartphone}
            label={t('device', 'Device')}
            value={userAgentWords(user_agent, t)}
          />
        )}
        {ip_address && <AuditDetailRow icon={Globe} label={t('address', 'Address')} value={ip_address} isFixed />}
        {entity_id && (
          <AuditDetailRow
            label={t('id', 'ID')}
            value={
              <span className="-ms-1.5">
                <CopyIdChip value={entity_id} label={t('id', 'ID')} />
              </span>
            }
          />
        )}
      </dl>
      <Related event={event} who={who} onOpen={onOpen} />
      {event.actor_id && (
        <Link
          to={personHref(event.actor_id)}
          className="touch-target relative flex items-center gap-1.5 text-sm font-medium text-primary-text hover:underline"
        >
          <CircleUserRound size={16} aria-hidden />
          {t('allBy', 'All that {{who}} did', { who })}
        </Link>
      )}
    </div>
  )
}

const Part = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="border-t pt-3">
    <h3 className="mb-1.5 text-sm font-semibold">{title}</h3>
    {children}
  </section>
)

function Related({ event, who, onOpen }: { event: UnifiedAuditEvent; who: string; onOpen: Props['onOpen'] }) {
  const { t } = useTranslation('audit')
  const wordsOf = useAuditWords()
  const query = useRelatedAuditEvents(event)
  return (
    <QueryView
      query={query}
      size="inline"
      skeleton={<Skeleton size="panel" rows={3} />}
      errorTitle={t('relatedNotLoaded', 'What happened around it could not be loaded')}
    >
      {({ correlation, actor, entity }) => {
        const parts: [title: string, events: UnifiedAuditEvent[]][] = [
          [t('sameStep', 'In the same step'), correlation],
          [t('sameRecord', 'With the same record'), entity],
          [t('samePerson', 'Others by {{who}}', { who }), actor],
        ]
        return parts.map(
          ([title, events]) =>
            events.length > 0 && (
              <Part key={title} title={title}>
                <ul className="-mx-2">
                  {events.map((other) => (
                    <li key={`${other.source} ${other.id}`}>
                      <button
                        type="button"
                        onClick={() => onOpen(other)}
                        className="ring-inset-focus flex w-full items-baseline gap-2 rounded-sm px-2 py-1.5 pointer-coarse:py-3 text-start text-sm hover:bg-hover"
                      >
                        <span className="min-w-0 flex-1 truncate">
                          {wordsOf({ ...other, event_type: other.action })}
                          <span className="text-muted-foreground">{nameOf(other) && ` · ${nameOf(other)}`}</span>
                        </span>
                        <span className="tnum shrink-0 text-xs text-muted-foreground">
                          <Moment value={other.created_at} />
                        </span>
                      </button>
                    </li>
                  ))}
                </ul>
              </Part>
            ),
        )
      }}
    </QueryView>
  )
}
