import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorChoice } from '~/app/src/settings/team/ColorChoice'
import { groupColors } from '~/app/src/settings/team/groupColors'
import { defaultModulePermissions } from '~/packages/core/rights/modulePermissions'
import { Dialog } from '~/shared/ui/Dialog'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { AccessTable } from './AccessTable'
import type { CustomRole } from './customRolesData'
import { useCustomRoles } from './useCustomRoles'
import { useRoleChanges } from './useRoleChanges'

/** Names a role of the workspace's own, and says what it opens. */
export function RoleDialog({ role, onClose }: { role?: CustomRole; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const others = useCustomRoles().filter(({ id }) => id !== role?.id)
  const { save } = useRoleChanges()
  const [draft, setDraft] = useState<CustomRole>(
    () =>
      role ?? {
        id: crypto.randomUUID(),
        name: '',
        color: groupColors[others.length % groupColors.length]?.value ?? null,
        permissions: defaultModulePermissions(),
        approvesEverything: false,
      },
  )
  const [isTried, setTried] = useState(false)
  const name = draft.name.trim()
  const isTaken = others.some((other) => other.name.toLowerCase() === name.toLowerCase())
  const problem = !name
    ? t('roles.nameMissing', 'Enter a name')
    : isTaken
      ? t('roles.nameTaken', 'There is already a role with this name')
      : undefined
  const submit = () => {
    setTried(true)
    if (!problem) save.mutate({ ...draft, name }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={role ? t('roles.edit', 'Edit role') : t('roles.new', 'New Role')}
      onClose={onClose}
      action={{
        label: role ? t('common:saveAlone', 'Save') : t('roles.create', 'Create role'),
        loading: save.isPending,
        onClick: submit,
      }}
    >
      <div className="mb-6 grid gap-4 sm:grid-cols-2">
        <TextField
          label={t('team.name', 'Name')}
          value={draft.name}
          onChange={(text) => setDraft({ ...draft, name: text })}
          problem={isTried || isTaken ? problem : undefined}
          required
        />
        <ColorChoice
          label={t('roles.color', 'Colour')}
          value={draft.color}
          onChange={(color) => setDraft({ ...draft, color })}
        />
      </div>
      <AccessTable
        label={t('team.access.title', 'Access')}
        levels={draft.permissions}
        onChange={(module, level = 'none') =>
          setDraft({ ...draft, permissions: { ...draft.permissions, [module]: level } })
        }
      />
      <div className="mt-4 border-t pt-4">
        <Switch
          label={t('roles.approvesEverything', 'Decides about all approvals')}
          help={t('roles.approvesEverythingHelp', 'Also where somebody else is asked, but never about own requests')}
          value={draft.approvesEverything}
          onChange={(approvesEverything) => setDraft({ ...draft, approvesEverything })}
        />
      </div>
    </Dialog>
  )
}
