import { useQuery } from '@tanstack/react-query'
import { Award } from 'lucide-react'
import { MemberPage } from '~/shared/people/MemberPage'
import { ownCertificatesQuery } from '~/modules/people/services/policies'
import { ValidityBadge } from '~/modules/people/services/ValidityBadge'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'

/** The person's own certificates, those first that end soonest. */
export function OwnCertificatesScreen() {
  const { t, i18n } = useTranslation('myHr')
  return (
    <MemberPage title={t('certificates', 'Certificates')}>
      <QueryView
        query={useQuery(ownCertificatesQuery(useWorkspaceId(), useUserId()))}
        errorTitle={t('certificate.failed', 'Your certificates could not be loaded')}
        empty={
          <EmptyState
            icon={Award}
            title={t('certificate.empty', 'No certificates yet')}
            text={t('certificate.use', 'HR adds what you have passed, and you are reminded before it expires')}
          />
        }
      >
        {(records) => (
          <ul className="divide-y rounded-lg border bg-card">
            {records.map((record) => {
              const { id, title, provider, certification_number, expiry_date } = record
              return (
                <li key={id} className="flex items-center gap-3 px-4 py-3 text-sm">
                  <span className="min-w-0 flex-1">
                    <span className="block font-medium">{title}</span>
                    <span className="block text-xs text-muted-foreground">
                      {[
                        provider,
                        certification_number,
                        expiry_date &&
                          t('certificate.until', 'Valid until {{day}}', { day: writeDay(expiry_date, i18n.language) }),
                      ]
                        .filter(Boolean)
                        .join(' · ')}
                    </span>
                  </span>
                  <ValidityBadge record={record} />
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </MemberPage>
  )
}
