import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { InviteGroups } from '~/app/src/settings/team/joining/InviteGroups'
import { RoleAccess } from '~/app/src/settings/team/roles/RoleAccess'
import { useRoleChoices } from '~/app/src/settings/team/roles/useRoleChoices'
import { useRoleHelp } from '~/app/src/settings/team/roles/useRoleHelp'
import { standardRole } from '~/packages/core/rights/heldRole'
import { needsGroups } from '~/packages/core/rights/roles'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { NewLink } from './inviteLinksData'

type Props = { isSaving: boolean; onCreate: (link: NewLink) => void; onClose: () => void }

export function NewLinkDialog({ isSaving, onCreate, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const usualName = t('team.inviteLinks.defaultLinkName', 'Team Invite Link')
  const [name, setName] = useState(usualName)
  const [role, setRole] = useState('editor')
  const [group_ids, setGroupIds] = useState<string[]>([])
  const [isAsked, setAsked] = useState(false)
  const lacksGroups = needsGroups(role) && group_ids.length === 0
  return (
    <Dialog
      size="sm"
      title={t('team.inviteLinks.new', 'New link')}
      text={t('team.inviteLinks.newText', 'Whoever has the link can join, unless you ask for approval.')}
      onClose={onClose}
      action={{
        label: t('team.inviteLinks.create', 'Create link'),
        loading: isSaving,
        onClick: () => {
          setAsked(true)
          if (!lacksGroups) onCreate({ name: name.trim() || usualName, role: standardRole(role), group_ids })
        },
      }}
    >
      <div className="grid grid-cols-1 gap-4">
        <TextField label={t('team.name', 'Name')} value={name} onChange={setName} />
        <Select
          label={t('team.role', 'Role')}
          options={useRoleChoices({ withOwn: false })}
          value={role}
          help={useRoleHelp(role)}
          onChange={setRole}
        />
        <RoleAccess role={role} />
        <InviteGroups
          value={group_ids}
          onChange={setGroupIds}
          problem={
            isAsked && lacksGroups
              ? t('team.invite.needsGroups', 'This role holds within groups. Choose at least one')
              : undefined
          }
        />
      </div>
    </Dialog>
  )
}
