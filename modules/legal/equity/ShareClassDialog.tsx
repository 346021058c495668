import { newShareClassDefaults } from '~/modules/legal/services/equityDefaults'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { classTypes } from './equity'
import { useRegister } from './useEquity'
import { useShareClassChanges } from './useEquityRecords'
import { useNameOptions } from './useNameOptions'

const empty = {
  class_name: '',
  class_type: 'common',
  authorized_shares: null as number | null,
  price_per_share: null as number | null,
  voting_rights: true,
  votes_per_share: 1 as number | null,
}

export function ShareClassDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, currency } = useRegister()
  const { create } = useShareClassChanges()
  const { optionsOf } = useNameOptions()
  const form = useForm(empty, ({ class_name }) => ({
    class_name: !class_name.trim() && t('class.nameless', 'Give the share class a name'),
  }))
  const { values, field } = form
  return (
    <CreateDialog
      title={t('class.new', 'New Share Class')}
      action={t('class.create', 'Create share class')}
      form={form}
      onCreate={(id) =>
        create.mutateAsync({
          ...newShareClassDefaults(entityId),
          ...values,
          id,
          class_name: values.class_name.trim(),
          authorized_shares: values.authorized_shares ?? 0,
          votes_per_share: values.votes_per_share ?? 1,
        })
      }
      onClose={onClose}
    >
      <TextField required label={t('name', 'Name')} {...field('class_name')} />
      <Select label={t('kind', 'Kind')} options={optionsOf(classTypes)} {...field('class_type')} />
      <NumberField
        label={t('authorizedShares', 'Authorized shares')}
        min={0}
        decimals={0}
        {...field('authorized_shares')}
      />
      <NumberField
        label={t('price', 'Price of a share')}
        unit={currency}
        min={0}
        decimals={6}
        {...field('price_per_share')}
      />
      <div className="flex items-center">
        <Checkbox
          label={t('votes', 'Its holders vote')}
          value={values.voting_rights}
          onChange={(voting_rights) => form.change({ voting_rights })}
        />
      </div>
      {values.voting_rights && (
        <NumberField label={t('votesPerShare', 'Votes per share')} min={0} {...field('votes_per_share')} />
      )}
    </CreateDialog>
  )
}
