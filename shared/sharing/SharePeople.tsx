import { useState } from 'react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { RecipientField } from './RecipientField'
import type { ShareGrant, ShareGrantRequest } from './recipients'
import { ShareRoleSelect } from './ShareRoleSelect'
import { useShareInvites, type ShareWords } from './useShareInvites'

export type SharePeopleProps = {
  /** Whose it is. */
  owner?: { name: string; avatarUrl?: string | null }
  /** Who opens the thing without being invited, where that can be chosen. */
  above?: ReactNode
  below?: ReactNode
  grants: ShareGrant[]
  /** The first one is offered to new people. */
  roles: string[]
  onGrant: (request: ShareGrantRequest) => Promise<unknown>
  onChangeRole: (grant: ShareGrant, role: string) => void
  onRemove: (grant: ShareGrant) => void
  /** The grant that is being changed. */
  busyId?: string
  /** Who can open the thing without being invited. */
  others?: ReactNode
  words?: ShareWords
  /** Nobody is told by mail. */
  isQuiet?: boolean
  /** Only people outside are invited. */
  isOutside?: boolean
}

/** Invites people, groups and addresses, and shows who has access. */
export function SharePeople(props: SharePeopleProps) {
  const { grants, roles, onGrant, onChangeRole, onRemove, busyId, others, words, isQuiet = false, isOutside } = props
  const { owner, above, below } = props
  const { t } = useTranslation('common')
  const [role, setRole] = useState(roles[0] ?? '')
  const invites = useShareInvites({ grants, role, onGrant, words, isQuiet, isOutside })
  const isInviting = invites.recipients.length > 0 || invites.text.trim() !== ''
  return (
    <div className="grid gap-6">
      {above}
      <div className="grid gap-4">
        <div className="flex items-start gap-2">
          <div className="min-w-0 flex-1">
            <RecipientField
              recipients={invites.recipients}
              onChange={invites.setRecipients}
              text={invites.text}
              onText={invites.setText}
              onAddress={invites.addInviteEmail}
              members={invites.members}
              groups={invites.groups}
              problem={invites.problem}
            />
          </div>
          {roles.length > 1 && <ShareRoleSelect value={role} onChange={setRole} options={roles} />}
        </div>
        {isInviting && (
          <>
            {!isQuiet && (
              <Switch
                label={t('sharing.notify', 'Tell them by email')}
                value={invites.notify}
                onChange={invites.setNotify}
              />
            )}
            {invites.notify && (
              <Textarea
                label={t('sharing.message', 'Message')}
                rows={2}
                maxLength={2000}
                value={invites.message}
                onChange={invites.setMessage}
              />
            )}
            <div className="flex justify-end">
              <Button variant="primary" loading={invites.isSending} onClick={invites.sendShareInvites}>
                {t('sharing.share', 'Share')}
              </Button>
            </div>
          </>
        )}
      </div>
      <section>
        <h3 className="text-xs font-medium text-muted-foreground">{t('sharing.people', 'People with access')}</h3>
        <ul className="mt-1 divide-y">
          {owner && (
            <li className="flex h-13 items-center gap-3">
              <Avatar name={owner.name} url={owner.avatarUrl} />
              <p className="min-w-0 flex-1 truncate text-sm font-medium">{owner.name}</p>
              <span className="pe-2 text-sm text-muted-foreground">{t('sharing.roles.owner', 'Owner')}</span>
            </li>
          )}
          {grants.map((grant) => (
            <GrantRow
              key={grant.id}
              grant={grant}
              roles={roles}
              isBusy={grant.id === busyId}
              onChangeRole={(next) => onChangeRole(grant, next)}
              onRemove={() => onRemove(grant)}
            />
          ))}
          {others && <li className="py-3 text-sm text-muted-foreground">{others}</li>}
        </ul>
      </section>
      {below}
    </div>
  )
}

type RowProps = {
  grant: ShareGrant
  roles: string[]
  isBusy: boolean
  onChangeRole: (role: string) => void
  onRemove: () => void
}

function GrantRow({ grant, roles, isBusy, onChangeRole, onRemove }: RowProps) {
  const { t } = useTranslation('common')
  const { kind, name, email, avatarUrl } = grant.principal
  return (
    <li className="flex h-13 items-center gap-3">
      <Avatar name={name} url={avatarUrl} shape={kind === 'group' ? 'square' : 'round'} />
      <div className="min-w-0 flex-1">
        <p className="truncate text-sm font-medium">{name}</p>
        {email && email !== name && <p className="truncate-name text-xs text-muted-foreground">{email}</p>}
      </div>
      <ShareRoleSelect
        variant="inline"
        value={grant.role}
        onChange={onChangeRole}
        options={roles}
        disabled={isBusy}
        more={[{ label: t('sharing.remove', 'Remove access'), danger: true, onSelect: onRemove }]}
      />
    </li>
  )
}
