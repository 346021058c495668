import { useQuery } from '@tanstack/react-query'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { roleColumns } from '~/packages/core/rights/heldRole'
import { isLevelAtLeast, moduleKeys } from '~/packages/core/rights/modulePermissions'
import { useEnabledModules } from '~/packages/core/rights/useEnabledModules'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { ModulePills } from './ModulePills'
import { useLevels } from './useLevels'

/** The mailboxes of the team that name nobody: everybody who comes reads them. */
const openMailboxesQuery = (workspaceId: string) => ({
  ...backendQuery(['mail-mailboxes', workspaceId, 'open'], () =>
    backendClient
      .from('mail_mailboxes')
      .select('email_address, mail_shared_mailbox_members(id)')
      .match({ workspace_id: workspaceId, is_active: true })
      .is('user_id', null)
      .in('mailbox_type', ['shared', 'system'])
      .order('email_address'),
  ),
  enabled: workspaceId !== '',
})

/** What somebody gets to see with a role, for whoever gives it. */
export function RoleAccess({ role }: { role: string }) {
  const { t } = useTranslation('ui-settings')
  const { levelsOfRole } = useLevels()
  const { enabledModules } = useEnabledModules()
  const { data: mailboxes = [] } = useQuery(openMailboxesQuery(useWorkspaceId()))
  const levels = levelsOfRole(roleColumns(role))
  const open = mailboxes.filter((one) => one.mail_shared_mailbox_members.length === 0)
  return (
    <section
      aria-label={t('roles.opens', 'What this role opens')}
      className="grid gap-1.5 text-xs text-muted-foreground"
    >
      <ModulePills levels={levels} limit={moduleKeys.length} enabled={enabledModules} />
      {isLevelAtLeast(levels.crm, 'view') && (
        <p>{t('roles.customersToo', 'Customers come with their calls, and with the answers to their tickets.')}</p>
      )}
      {open.length > 0 && (
        <p className="wrap-anywhere">
          {t('roles.mailboxesToo', 'Reads these mailboxes, as everybody in the team does: {{addresses}}', {
            addresses: open.map(({ email_address }) => email_address).join(comma()),
          })}
        </p>
      )}
    </section>
  )
}
