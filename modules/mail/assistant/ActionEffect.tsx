/*
 * Draws the small line below a proposal that says what it does. `ActionEffect` picks the wording
 * by the kind of the action and takes the details from its payload; `Change` draws the cases that
 * go from one state to another. A proposal that is done and was executed also gets a line with the
 * time it was applied.
 */
import { colon } from '~/packages/core/languages/colon'
import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { contactFieldNames, formatAgo, payloadOf, type ActionKind, type EaAction } from './assistant'

type Props = { kind: ActionKind; action: EaAction; isDone: boolean }

/** From what to what something changes. */
const Change = ({ name, from, to }: { name?: string; from: ReactNode; to: ReactNode }) => (
  <span className="flex flex-wrap items-center gap-1.5">
    {name && (
      <span>
        {name}
        {colon()}
      </span>
    )}
    <span>{from}</span>
    <ArrowRight size={12} aria-hidden />
    <span className="text-foreground">{to}</span>
  </span>
)

/** What a proposal changes, or has changed: the place of a message, the fields of a contact. */
export function ActionEffect({ kind, action, isDone }: Props) {
  const { t, i18n } = useTranslation('comms')
  const payload = payloadOf(action)
  const contact = jsonText(payload.contact_name) || jsonText(payload.from_address)
  // The kinds are tried in turn, and each one returns. What matches none of them falls through to
  // the age of the message.
  const draw = (): ReactNode => {
    if (kind === 'archive_junk') return <Change from={t('mail.inbox', 'Inbox')} to={t('mail.archive', 'Archive')} />
    if (kind === 'rescue_spam') return <Change from={t('mail.spam', 'Spam')} to={t('mail.inbox', 'Inbox')} />
    if (kind === 'crm_log_email') return t('ea.inHistory', 'In the history of {{name}}', { name: contact })
    if (kind === 'crm_update_contact') {
      const names = contactFieldNames(t)
      // `prev` holds the former values under the same field names as `changes`. A field without a
      // former text reads as "nothing yet".
      const before = jsonObject(payload.prev)
      return Object.entries(jsonObject(payload.changes)).map(([field, value]) => (
        <Change
          key={field}
          name={`${contact}, ${names[field] ?? field}`}
          from={jsonText(before[field]) || t('ea.nothing', 'nothing yet')}
          to={jsonText(value)}
        />
      ))
    }
    if (kind === 'calendar_event') {
      const format = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
      // `Date.parse` gives NaN for a time it cannot read, and `formatRange` throws on NaN. The
      // check below therefore needs both times and otherwise draws nothing.
      const [start, end] = [payload.start, payload.end].map((time) => Date.parse(jsonText(time)))
      return start && end ? format.formatRange(start, end) : null
    }
    return formatAgo(action.message?.received_at, t)
  }
  return (
    <div className="mt-0.5 text-xs text-muted-foreground">
      {draw()}
      {isDone && action.status === 'executed' && (
        <span className="block">
          {t('ea.byItself', 'Done by the assistant, {{ago}}', { ago: formatAgo(action.applied_at, t) })}
        </span>
      )}
    </div>
  )
}
