import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import type { MenuCategory } from '~/modules/retail/services/venuesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  venue: Venue
  category?: MenuCategory
  /** Its place, where it is new. */
  place: number
  onClose: () => void
  onDeleted: () => void
}

/** A part of the menu, with the colour that marks it at the counter. */
export function CategoryDialog({ venue, category, place, onClose, onDeleted }: Props) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const [id] = useState(() => category?.id ?? crypto.randomUUID())
  const form = useForm({ name: category?.name ?? '', color: category?.color ?? '#31558c' }, ({ name }) => ({
    name: !name.trim() && t('menu.nameless', 'Enter a name'),
  }))
  const { color } = form.values
  const name = form.values.name.trim()
  const save = useMutation({
    mutationFn: async () => {
      if (category) return changeRow('epos_menu_categories', category.id, { name, color })
      const row = { id, name, color, venue_id: venue.id, workspace_id: venue.workspace_id, sort_order: place }
      await backendClient.from('epos_menu_categories').upsert(row, { ignoreDuplicates: true }).throwOnError()
    },
    onSuccess: async () => {
      await refresh('epos_menu_categories')
      onClose()
    },
  })
  const remove = useMutation({
    mutationFn: () => deleteRow('epos_menu_categories', id),
    onSuccess: async () => {
      await refresh('epos_menu_categories')
      onDeleted()
      onClose()
    },
  })
  return (
    <Dialog
      title={category ? t('menu.editCategory', 'Edit category') : t('menu.newCategory', 'New category')}
      text={category && t('menu.categoryStays', 'If you delete it, its items stay on the menu without one')}
      size="sm"
      onClose={onClose}
      action={{
        label: category ? t('save', 'Save') : t('menu.createCategory', 'Create category'),
        onClick: () => form.check() && save.mutate(),
        loading: save.isPending,
      }}
      footer={
        category && (
          <Button variant="ghost" loading={remove.isPending} onClick={() => remove.mutate()}>
            {t('delete', 'Delete')}
          </Button>
        )
      }
    >
      <div className="grid gap-4">
        <TextField label={t('menu.name', 'Name')} required {...form.field('name')} />
        <ColorPicker
          label={t('menu.color', 'Colour')}
          value={color}
          onChange={(next) => form.change({ color: next })}
        />
      </div>
    </Dialog>
  )
}
