import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { weekdays } from '~/modules/retail/services/weekdays'
import type { Venue } from '~/modules/retail/services/venue'
import type { MenuCategory } from '~/modules/retail/services/venuesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { categoryColumns, categoryForm, dayOptions } from './menuCategory'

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
  const form = useForm(categoryForm(category), ({ name, days }) => ({
    name: !name.trim() && t('menu.nameless', 'Enter a name'),
    days: days.length === 0 && t('menu.dayless', 'Choose a day, or take the category off the menu'),
  }))
  const fields = categoryColumns(form.values)
  const save = useMutation({
    mutationFn: async () => {
      if (category) {
        const changes = changesOf(fields, categoryColumns(form.first), category)
        return changeRow('epos_menu_categories', category.id, changes)
      }
      const row = { ...fields, id, venue_id: venue.id, workspace_id: venue.workspace_id, sort_order: place }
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
  const toggle = (name: 'is_active' | 'display_on_pos' | 'display_on_web' | 'display_on_qr') => ({
    value: form.values[name],
    onChange: (isOn: boolean) => form.change({ [name]: isOn }),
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
          label={t('menu.color', 'Color')}
          value={form.values.color}
          onChange={(next) => form.change({ color: next })}
        />
        <NumberField
          label={t('menu.course', 'Course')}
          help={t('menu.courseHelp', 'The kitchen sees the dishes of a table in this order')}
          min={1}
          max={20}
          decimals={0}
          {...form.field('course_number')}
        />
        <MultiSelect
          label={t('menu.days', 'Guests order it on')}
          options={dayOptions.map((one) => ({ value: one, label: t(weekdays[one].key, weekdays[one].english) }))}
          {...form.field('days')}
        />
        <Switch label={t('menu.shown', 'On the menu')} {...toggle('is_active')} />
        <Switch label={t('menu.onPos', 'At the counter')} {...toggle('display_on_pos')} />
        <Switch label={t('menu.onWeb', 'In online ordering')} {...toggle('display_on_web')} />
        <Switch label={t('menu.onQr', 'On the menu at the tables')} {...toggle('display_on_qr')} />
      </div>
    </Dialog>
  )
}
