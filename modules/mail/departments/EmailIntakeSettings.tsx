import { useQuery } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { departmentMailboxesQuery, type DepartmentMailbox } from '~/modules/mail/services/departmentMailboxes'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { useDepartmentNames } from './useDepartmentNames'

const intakes = ['sales', 'finance', 'hr', 'marketing'] as const

/** What is known of each department that takes in mail, also of those without an address. */
export const intakeStatus = (mailboxes: Pick<DepartmentMailbox, 'department' | 'mailbox'>[]) =>
  intakes.map((dept) => {
    const mailbox = mailboxes.find((one) => one.department === dept)?.mailbox
    // Nothing sorts incoming mail for departments yet, so nothing can wait there.
    return { dept, mailboxEmail: mailbox?.email_address, pendingCount: 0, isConfigured: mailbox?.is_active === true }
  })

/** The address at which each department takes in mail. */
export function EmailIntakeSettings({ embedded = false }: { embedded?: boolean }) {
  const { t } = useTranslation('crm')
  const names = useDepartmentNames()
  const mailboxes = useQuery(departmentMailboxesQuery(useWorkspaceId()))
  const copy = (address: string) =>
    copyTextToClipboard(address).then(
      () => showToast({ title: t('salesIntake.settings.aliasCopied', 'Address copied') }),
      () => showToast({ kind: 'error', title: t('salesIntake.settings.copyFailed', 'Could not copy') }),
    )
  return (
    <div className={embedded ? 'grid gap-3' : 'grid gap-6'}>
      {!embedded && (
        <header>
          <h2 className="heading flex items-center gap-2 text-lg">
            <Mail size={18} aria-hidden />
            {t('intake.hub.title', 'Email Intake')}
          </h2>
          <p className="mt-1 text-sm text-muted-foreground">
            {t(
              'intake.hub.subtitle',
              'Dedicated inbound addresses that auto-process emails into the right part of the platform.',
            )}
          </p>
        </header>
      )}
      <QueryView query={mailboxes} errorTitle={t('ui-settings:mailboxes.failed', 'Mailboxes could not be loaded')}>
        {(all) =>
          intakeStatus(all).map(({ dept, mailboxEmail, pendingCount, isConfigured }) => (
            <Card key={dept} title={names[dept]}>
              <div className="flex flex-wrap items-center gap-3 border-t px-4 py-3 text-sm">
                <span className="min-w-0 flex-1 truncate">
                  {mailboxEmail ?? (
                    <span className="text-muted-foreground">{t('intake.noAddress', 'No address yet')}</span>
                  )}
                </span>
                {isConfigured && (
                  <span className="tnum text-muted-foreground">
                    {t('intake.waiting', '{{count}} waiting', { count: pendingCount })}
                  </span>
                )}
                {mailboxEmail && (
                  <Button size="sm" onClick={() => void copy(mailboxEmail)}>
                    {t('intake.copy', 'Copy')}
                  </Button>
                )}
              </div>
            </Card>
          ))
        }
      </QueryView>
    </div>
  )
}
