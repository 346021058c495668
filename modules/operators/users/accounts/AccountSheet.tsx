import { queryOptions, useQuery } from '@tanstack/react-query'
import { MailPlus, ShieldOff, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { readWorkspaceNames } from '~/modules/operators/services/findWorkspaces'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { roleLabels, normalizeRole } from '~/packages/core/rights/roles'
import { backendClient } from '~/packages/db/backendClient'
import { useSecondFactorRemoval } from '~/shared/people/useSecondFactorRemoval'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { profileFieldNames, profileFields, userOriginOf } from './accounts'
import type { Account } from './accountsData'
import { ProfileDialog } from './ProfileDialog'
import { useAccountActions } from './useAccountActions'

type Props = { account: Account; onClose: () => void; onDelete?: () => void }

/** One account beside the list: where it comes from, where it belongs, and its profile. */
export function AccountSheet({ account, onClose, onDelete }: Props) {
  const { t } = useTranslation('admin')
  const [isEditing, setEditing] = useState(false)
  const { sendLink } = useAccountActions()
  const { label, removing, askToRemove } = useSecondFactorRemoval()
  const name = account.display_name || account.email || ''
  return (
    <Sheet
      title={name}
      isModal={false}
      onClose={onClose}
      actions={
        <>
          <IconButton
            icon={ShieldOff}
            label={label}
            disabled={removing !== undefined}
            onClick={() => void askToRemove(account.user_id, name)}
          />
          {onDelete && (
            <IconButton icon={Trash2} label={t('userManagement.deleteIt', 'Delete account…')} onClick={onDelete} />
          )}
        </>
      }
      footer={
        <>
          <Button onClick={() => setEditing(true)}>{t('profile.edit', 'Edit profile')}</Button>
          <Button
            variant="primary"
            icon={MailPlus}
            loading={sendLink.isPending}
            onClick={() => sendLink.mutate(account)}
          >
            {t('userManagement.sendLink', 'Send sign-in link')}
          </Button>
        </>
      }
    >
      <div className="grid gap-6 p-4">
        <div className="flex items-center gap-3">
          <Avatar name={name} url={account.avatar_url} size={36} />
          <span className="min-w-0">
            <bdi className="block truncate text-sm">{account.email}</bdi>
            <span className="text-xs text-muted-foreground">{userOriginOf(account.email).label}</span>
          </span>
        </div>
        <Memberships userId={account.user_id} />
        <dl className="grid grid-cols-[8rem_1fr] gap-x-3 gap-y-2 text-sm">
          {profileFieldNames
            .filter((field) => account[field])
            .map((field) => (
              <div key={field} className="contents">
                <dt className="text-muted-foreground">{t(profileFields[field].key, profileFields[field].english)}</dt>
                <dd className="min-w-0 wrap-break-word whitespace-pre-line">{account[field]}</dd>
              </div>
            ))}
        </dl>
      </div>
      {isEditing && <ProfileDialog account={account} onClose={() => setEditing(false)} />}
    </Sheet>
  )
}

const membershipsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['omnar-all-users', 'memberships', userId],
    queryFn: async ({ signal }) => {
      const own = backendClient.from('memberships').select('id, role, workspace_id').eq('user_id', userId)
      const { data } = await own.is('left_at', null).order('created_at').abortSignal(signal).throwOnError()
      const names = await readWorkspaceNames(
        data.map(({ workspace_id }) => workspace_id),
        signal,
      )
      return data.map((membership) => ({ ...membership, name: names.get(membership.workspace_id) ?? null }))
    },
  })

function Memberships({ userId }: { userId: string }) {
  const { t } = useTranslation('admin')
  return (
    <section aria-labelledby="account-workspaces">
      <h3 id="account-workspaces" className="mb-1 text-sm font-semibold">
        {t('workspaces.title', 'Workspaces')}
      </h3>
      <QueryView
        query={useQuery(membershipsQuery(userId))}
        size="panel"
        empty={<p className="text-sm text-muted-foreground">{t('userManagement.nowhere', 'None')}</p>}
      >
        {(memberships) => (
          <ul className="divide-y border-y text-sm">
            {memberships.map(({ id, role, workspace_id, name }) => {
              const known = normalizeRole(role)
              return (
                <li key={id} className="flex items-center gap-3 py-2">
                  <span className="min-w-0 flex-1 truncate">
                    <WorkspaceName id={workspace_id} name={name} />
                  </span>
                  <span className="text-muted-foreground">
                    {known ? t(roleLabels[known].key, roleLabels[known].english) : role}
                  </span>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </section>
  )
}
