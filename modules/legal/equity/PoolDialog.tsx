import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { equityToday } from './shares'
import { useRegister, useSharePrice } from './useEquity'
import { usePlanChanges } from './useEquityRecords'

/** Sets shares of a class aside, to be granted. */
export function PoolDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, currency, classes } = useRegister()
  const { sharePrice } = useSharePrice()
  const { create } = usePlanChanges()
  const holding = classes.data?.filter(({ class_type }) => class_type !== 'esop_pool') ?? []
  const form = useForm(
    {
      name: '',
      share_class_id: holding[0]?.id ?? null,
      total_pool_shares: null as number | null,
      share_price: (sharePrice || null) as number | null,
    },
    ({ name, share_class_id, total_pool_shares }) => ({
      name: !name.trim() && t('pool.nameless', 'Give the pool a name'),
      share_class_id: !share_class_id && t('class.choose', 'Choose a share class'),
      total_pool_shares: !total_pool_shares && t('sharesMissing', 'Enter the number of shares'),
    }),
  )
  const { values, field } = form
  return (
    <CreateDialog
      title={t('pool.new', 'New Option Pool')}
      action={t('pool.create', 'Create pool')}
      form={form}
      onCreate={(id) =>
        create.mutateAsync({
          id,
          entity_id: entityId,
          name: values.name.trim(),
          plan_type: 'esop',
          total_shares_reserved: values.total_pool_shares ?? 0,
          exercise_price: values.share_price,
          share_class_id: values.share_class_id,
          effective_date: equityToday(),
        })
      }
      onClose={onClose}
    >
      <TextField required label={t('name', 'Name')} {...field('name')} />
      <Select
        required
        label={t('class.title', 'Class')}
        options={holding.map(({ id, class_name }) => ({ value: id, label: class_name }))}
        {...field('share_class_id')}
      />
      <NumberField
        required
        label={t('pool.size', 'Shares in the pool')}
        min={0}
        decimals={0}
        {...field('total_pool_shares')}
      />
      <NumberField
        label={t('exercisePrice', 'Exercise price')}
        unit={currency}
        min={0}
        decimals={6}
        {...field('share_price')}
      />
    </CreateDialog>
  )
}
