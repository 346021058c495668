import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketAddress } from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { TextLink } from '~/shared/ui/TextLink'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { writeMoment } from '~/shared/ui/times'
import { ciraloAuditLogQuery } from './ciraloData'
import { ciraloSteps } from './ciraloSteps'

/** The newest steps of automatic fixes. */
const useCiraloAuditLog = (limit = 50) => useQuery(ciraloAuditLogQuery(useWorkspaceId(), limit))

export function AutoFixAuditLog() {
  const { t, i18n } = useTranslation('support')
  const log = useCiraloAuditLog()
  return (
    <FormSection
      columns={1}
      title={t('i18n.autoFixAuditLog', 'Auto-fix audit log')}
      text={t('i18n.autoFixAuditLogDesc', 'A record of every bug Ciralo picked up, fixed, and released automatically.')}
    >
      <QueryView
        query={log}
        size="panel"
        empty={
          <p className="text-sm text-muted-foreground">
            {t('i18n.autoFixAuditEmpty', 'No automatic fixes yet. When a bug is auto-fixed, it will appear here.')}
          </p>
        }
      >
        {(entries) => (
          <ol className="divide-y border-y">
            {entries.map(({ id, ticket_id, ticket_number, ticket_subject, ciralo_status, message, created_at }) => {
              const step = ciraloSteps[ciralo_status]
              const name = [ticket_number, ticket_subject].filter(Boolean).join(' ')
              return (
                <li key={id} className="flex items-center gap-3 py-2.5 text-sm">
                  <span className="w-26 shrink-0">
                    <StatusBadge
                      status={ciralo_status}
                      variant={step?.tone}
                      label={step && t(step.label.key, step.label.english)}
                    />
                  </span>
                  <span className="min-w-0 flex-1">
                    {ticket_id ? (
                      <TextLink isPlain isStrong isCut to={ticketAddress(ticket_id)}>
                        {name}
                      </TextLink>
                    ) : (
                      <span className="block truncate">{name}</span>
                    )}
                    {message && <span className="block truncate text-xs text-muted-foreground">{message}</span>}
                  </span>
                  <time dateTime={created_at} className="tnum shrink-0 text-xs text-muted-foreground">
                    {writeMoment(created_at, i18n.language)}
                  </time>
                </li>
              )
            })}
          </ol>
        )}
      </QueryView>
    </FormSection>
  )
}
