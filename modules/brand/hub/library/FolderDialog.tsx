/*
 * Makes a folder or edits one with the same form and the same database call. The values start from
 * the given folder, or blank, and have to pass the check; they are then sent with an id that is
 * fixed while the dialog is open. After a successful save the hub data is refreshed and the dialog
 * closes. After a failure it stays open with its values, so the save can be repeated.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { HubFolder } from '~/modules/brand/hub/hubData'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { type Audience, lacksGroup, VisibleTo } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** The folder to change; without one a new one is made. */
  folder?: HubFolder
  /**
   * Null stands for the top level. For an edit the caller passes the folder's present parent, so
   * saving sends the same place again.
   */
  parentId: string | null
  assetClass: string
  /** A folder above it is only for some people already. */
  isInPrivate: boolean
  onClose: () => void
}

/** Name and description of a folder, and who sees it: all of it is stored at once. */
export function FolderDialog({ folder, parentId, assetClass, isInPrivate, onClose }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const { refresh } = useHubChanges()
  // Decides both whether the audience field is drawn and whether groups are sent, so nobody sends
  // a choice they could not see.
  const canManage = useModuleAccess().canAccess('assets', 'manage')
  /** Sent again it is still the same folder. */
  const [id] = useState(() => folder?.id ?? crypto.randomUUID())
  // No groups means that everyone sees the folder: [] starts the form at "everyone", ["a"] at
  // "groups" with a chosen.
  const groupIds = folder?.groups ?? []
  const { values, field, check } = useForm(
    {
      name: folder?.name ?? '',
      description: folder?.description ?? '',
      audience: { who: groupIds.length > 0 ? 'groups' : 'everyone', groupIds } as Audience,
    },
    ({ name, audience }) => ({
      name: !name.trim() && t('folder.nameMissing', 'Give the folder a name'),
      audience: lacksGroup(audience) && t('groupMissing', 'Choose at least one group'),
    }),
  )
  const save = useMutation({
    meta: { failureTitle: t('folder.notSaved', 'The folder could not be saved') },
    mutationFn: async () => {
      // The groups have three cases. Without the manage right p_group_ids is undefined and drops
      // out of the JSON body; "everyone" sends an empty list; "groups" sends the chosen ids. An
      // existing folder keeps its own asset class, whatever section it is edited from.
      const { name, description, audience } = values
      await backendClient
        .rpc('save_brand_folder', {
          p_id: id,
          p_workspace_id: workspaceId,
          p_name: name,
          p_description: description,
          p_parent_id: parentId ?? undefined,
          p_asset_class: folder?.asset_class ?? assetClass,
          p_group_ids: canManage ? (audience.who === 'groups' ? audience.groupIds : []) : undefined,
        })
        .throwOnError()
      // Awaited, so the button stays busy and the dialog closes only when the refresh is through.
      await refresh()
    },
    onSuccess: onClose,
  })
  return (
    <Dialog
      size="sm"
      title={folder ? t('folder.edit', 'Edit folder') : t('folder.new', 'New folder')}
      onClose={onClose}
      action={{
        label: folder ? t('common:save', 'Save') : t('folder.create', 'Create folder'),
        loading: save.isPending,
        // A name of spaces or "groups" without a group fails the check, and nothing is sent.
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
        <Textarea {...field('description')} label={t('description', 'Description')} rows={2} maxLength={2000} />
        {isInPrivate && (
          <p className="text-sm text-muted-foreground">
            {t('folder.inPrivate', 'Only those who see the folder above will see it')}
          </p>
        )}
        {canManage && <VisibleTo {...field('audience')} />}
        {folder && groupIds.length === 0 && values.audience.who === 'groups' && (
          <p className="text-sm text-muted-foreground">
            {t('folder.keptInDesigns', 'Designs that already show these files keep them.')}
          </p>
        )}
      </div>
    </Dialog>
  )
}
