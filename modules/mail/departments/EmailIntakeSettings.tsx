import { queryOptions, useQuery } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { departmentMailboxesQuery, type DepartmentMailbox } from '~/shared/mail/departmentMailboxes'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { useDepartmentNames } from '~/modules/mail/services/useDepartmentNames'

const intakes = ['sales', 'finance', 'hr', 'marketing'] as const

/** What is known of each department that takes in mail, also of those without an address. */
export const intakeStatus = (mailboxes: Pick<DepartmentMailbox, 'department' | 'mailbox'>[]) =>
  intakes.map((dept) => {
    const mailbox = mailboxes.find((one) => one.department === dept)?.mailbox
    return { dept, mailboxEmail: mailbox?.email_address, isConfigured: mailbox?.is_active === true }
  })

/** How many requests wait for the sales team. */
const waitingRequestsQuery = (workspaceId: string, isOpen: boolean) => ({
  ...backendQuery(['sales-intake', workspaceId, 'count'], () =>
    backendClient.rpc('count_sales_intake', { p_workspace_id: workspaceId }),
  ),
  enabled: isOpen && workspaceId !== '',
})

/** How many papers wait in the inbox of Finance. Mail to other departments is read where it comes in, and waits nowhere. */
const waitingPapersQuery = (workspaceId: string, isOpen: boolean) =>
  queryOptions({
    queryKey: ['finance-inbox', workspaceId, 'waiting'],
    queryFn: async ({ signal }) => {
      const waiting = backendClient
        .from('finance_inbox_items')
        .select('id', { count: 'exact', head: true })
        .eq('workspace_id', workspaceId)
        .in('status', ['processing', 'ready', 'needs_info'])
      return (await waiting.abortSignal(signal).throwOnError()).count ?? 0
    },
    enabled: isOpen && workspaceId !== '',
  })

/** The address at which each department takes in mail. */
export function EmailIntakeSettings({ embedded = false }: { embedded?: boolean }) {
  const { t } = useTranslation('crm')
  const names = useDepartmentNames()
  const workspaceId = useWorkspaceId()
  const mailboxes = useQuery(departmentMailboxesQuery(workspaceId))
  const { canAccess } = useModuleAccess()
  const { data: papers } = useQuery(waitingPapersQuery(workspaceId, canAccess('finance', 'view')))
  const { data: requests } = useQuery(waitingRequestsQuery(workspaceId, canAccess('crm', 'view')))
  const waiting: Partial<Record<string, { count: number | undefined; href: string }>> = {
    finance: { count: papers, href: '/finance/inbox' },
    sales: { count: requests, href: '/customers/intake' },
  }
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
          intakeStatus(all).map(({ dept, mailboxEmail, isConfigured }) => (
            <Card key={dept} title={names[dept]}>
              <div className="flex flex-wrap items-center gap-3 border-t px-4 py-3 text-sm">
                <span className="min-w-0 flex-1 truncate">
                  {mailboxEmail ?? (
                    <span className="text-muted-foreground">{t('intake.noAddress', 'No address yet')}</span>
                  )}
                </span>
                {isConfigured && waiting[dept]?.count !== undefined && (
                  <Link
                    to={waiting[dept].href}
                    className="touch-target relative tnum text-muted-foreground hover:underline"
                  >
                    {t('intake.waiting', '{{count}} waiting', { count: waiting[dept].count })}
                  </Link>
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
