import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { departmentMailboxesQuery } from '~/shared/mail/departmentMailboxes'
import { MailToTickets } from '~/modules/mail/services/MailToTickets'
import { useSetPrimaryDepartmentMailbox } from '~/modules/mail/services/useDepartmentMailboxes'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { ConnectionStatusBadge } from '~/shared/connections/ConnectionStatusBadge'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { ConnectMailbox } from './ConnectMailbox'

const mailboxesAddress = '/settings/departments'

/** The mailboxes of support, and whether their mail becomes tickets by itself. */
export function MailChannel() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const { isAdmin } = useUserRole()
  const mailboxes = useQuery(departmentMailboxesQuery(workspaceId, 'support'))
  const first = useSetPrimaryDepartmentMailbox()
  return (
    <FormSection
      columns={1}
      title={t('channel.mail', 'Email')}
      text={t(
        'mailChannel.text',
        'Email to these addresses waits in the inbox of the tickets. Replies find their ticket by themselves.',
      )}
    >
      <QueryView query={mailboxes} size="panel">
        {(all) => (
          <div className="grid grid-cols-1 gap-2">
            {isAdmin && <ConnectMailbox connected={all} />}
            <h3 className="mt-2 text-sm font-semibold">{t('mailChannel.replyFrom', 'Reply-From Addresses')}</h3>
            <ul className="divide-y border-y">
              {all.map(({ id, mailbox, is_primary, reply_to_override, display_name_override }) => (
                <li key={id} className="py-3">
                  <p className="flex flex-wrap items-center gap-2 text-sm">
                    <bdi className="min-w-0 truncate font-medium">{mailbox?.email_address}</bdi>
                    <ConnectionStatusBadge status={mailbox?.is_active ? 'connected' : 'failed'} />
                    <span className="ms-auto">
                      {is_primary ? (
                        <Tag>{t('mailChannel.default', 'Default')}</Tag>
                      ) : (
                        isAdmin &&
                        mailbox?.is_active && (
                          <Button
                            size="sm"
                            loading={first.isPending}
                            onClick={() =>
                              first.mutate({
                                department: 'support',
                                mailboxId: mailbox.id,
                                replyToOverride: reply_to_override,
                                displayNameOverride: display_name_override,
                              })
                            }
                          >
                            {t('mailChannel.makeDefault', 'Set as default')}
                          </Button>
                        )
                      )}
                    </span>
                  </p>
                  {mailbox && !mailbox.is_active && (
                    <p className="text-xs text-red-text">{t('mailChannel.off', 'This mailbox is switched off')}</p>
                  )}
                  <div className="mt-2">{mailbox && <MailToTickets mailboxId={mailbox.id} canChange={isAdmin} />}</div>
                </li>
              ))}
              {all.length === 0 && (
                <li className="flex items-center gap-2 py-3 text-sm">
                  <span className="font-medium">{t('mailChannel.none', 'No support mailbox')}</span>
                  <ConnectionStatusBadge status="" />
                </li>
              )}
            </ul>
          </div>
        )}
      </QueryView>
      <Link
        to={mailboxesAddress}
        className="touch-target relative justify-self-start text-sm font-medium text-primary-text"
      >
        {t('mailChannel.open', 'Choose mailboxes')}
      </Link>
    </FormSection>
  )
}
