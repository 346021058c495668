import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { departmentMailboxesQuery, departments } from '~/shared/mail/departmentMailboxes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { QueryView } from '~/shared/ui/QueryView'
import { DepartmentCard } from './DepartmentCard'
import { MailboxHistory } from './MailboxHistory'

/** From which mailboxes each department writes, and who said so. */
export function DepartmentMailboxes() {
  const { t } = useTranslation('ui-settings')
  const mailboxes = useQuery(departmentMailboxesQuery(useWorkspaceId()))
  return (
    <QueryView query={mailboxes} errorTitle={t('mailboxes.failed', 'Mailboxes could not be loaded')}>
      {(all) => (
        <>
          <p className="mb-4 text-sm text-muted-foreground">
            {t(
              'mailboxes.text',
              'Emails of a department come from its first mailbox. All members may write from there.',
            )}
          </p>
          <div className="grid gap-4">
            {departments.map((department) => (
              <DepartmentCard
                key={department}
                department={department}
                mailboxes={all.filter((one) => one.department === department)}
              />
            ))}
          </div>
          <MailboxHistory />
        </>
      )}
    </QueryView>
  )
}
