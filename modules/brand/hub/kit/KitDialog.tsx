/*
 * One dialog for two tasks, told apart by `kit`: without one it creates a kit from a name and
 * opens it, with one it changes only which groups see it. The form holds the name and the
 * audience, its check runs before the save, and a successful save refreshes the lists of kits
 * before the dialog closes.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BrandKit } from '~/shared/brand/brandKits'
import { changeBrandKit, createBrandKit } from '~/shared/brand/brandKitsData'
import { type Audience, lacksGroup, VisibleTo } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { kitLists } from './kitLists'

type Props = {
  /** The kit whose people are chosen; without one a new kit is made. */
  kit?: BrandKit
  groupIds?: string[]
  /**
   * Whether the audience can be chosen. When it is false the form keeps the audience it began
   * with, which for a new kit without `groupIds` is everyone.
   */
  canManage: boolean
  onClose: () => void
}

/** Begins a kit, or says who sees one. */
export function KitDialog({ kit, groupIds = [], canManage, onClose }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  /** Sent again it is still the same kit. */
  const [id] = useState(() => kit?.id ?? crypto.randomUUID())
  // An empty list of groups stands for everyone, here as in what is saved. A kit with no groups
  // therefore opens as "everyone", and one with two groups opens with these two chosen.
  const { values, field, check } = useForm(
    { name: kit?.name ?? '', audience: { who: groupIds.length > 0 ? 'groups' : 'everyone', groupIds } as Audience },
    ({ name, audience }) => ({
      name: !name.trim() && t('kit.nameMissing', 'Give the kit a name'),
      audience: lacksGroup(audience) && t('groupMissing', 'Choose at least one group'),
    }),
  )
  const save = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    mutationFn: async () => {
      // Groups picked before switching back to "everyone" may still be in the form, so they are
      // sent only while "groups" is chosen.
      const group_ids = values.audience.who === 'groups' ? values.audience.groupIds : []
      await (kit
        ? changeBrandKit(workspaceId, { id, group_ids })
        : createBrandKit(workspaceId, { id, name: values.name.trim(), colors: [], fonts: [], group_ids }))
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    // Runs after the refresh has been awaited, so the page that `?kit=` leads to can already find
    // the new kit in its lists. A changed kit leaves the address alone.
    onSuccess: () => {
      onClose()
      if (!kit) void navigate(`/brand/hub?kit=${id}`)
    },
  })
  return (
    <Dialog
      size="sm"
      title={kit ? t('kit.audienceOf', 'Who sees “{{name}}”', { name: kit.name }) : t('kit.new', 'New kit')}
      onClose={onClose}
      action={{
        label: kit ? t('common:save', 'Save') : t('kit.create', 'Create kit'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4">
        {!kit && <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />}
        {canManage && <VisibleTo {...field('audience')} />}
      </div>
    </Dialog>
  )
}
