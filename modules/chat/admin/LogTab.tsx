/*
 * Shows the audit entries of the chat and, beside the list, the one that is open. List and sheet
 * share one piece of state: both can set the event, and closing the sheet clears it.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AuditEventSheet, type AuditEventName } from '~/shared/activity/AuditEventSheet'
import { AuditList } from '~/shared/activity/AuditList'

/**
 * Kept outside of the component, so each render hands the list the same object.
 */
const filter = { categories: ['chat'] }

/** What administrators did with the channels. */
export function LogTab() {
  const { t } = useTranslation('chat')
  // Undefined means that no entry is open.
  const [event, setEvent] = useState<AuditEventName>()
  return (
    <>
      <div className="px-4 py-4 md:px-6">
        <h2 className="heading text-lg">{t('admin.audit.title', 'Audit log')}</h2>
        <p className="text-sm text-muted-foreground">
          {t('admin.audit.description', "A record of administrative actions taken in this workspace's chat.")}
        </p>
      </div>
      <AuditList filter={filter} openId={event && `${event.source} ${event.id}`} onOpen={setEvent} />
      {event && (
        <AuditEventSheet
          event={event}
          onOpen={setEvent}
          onClose={() => setEvent(undefined)}
          personHref={(person) => `/settings/audit?category=chat&person=${person}`}
        />
      )}
    </>
  )
}
