/*
 * Gathers the name, category, counting and worth of a new conversion and sends them as one order
 * to the `google-ads-api` function, for the account it was given. Nothing is sent until the check
 * of the form passes. Success closes the dialog. The new conversion is not handed back: the cached
 * lists are invalidated instead, and the list behind the dialog loads again.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import type { AdAccount } from '~/modules/marketing/ads/adsData'
import { useConversionCategories } from './useConversionCategories'

type Props = { account: AdAccount; onClose: () => void }

/** Defines what counts as brought in by ads, and what it is worth. */
export function ConversionActionForm({ account, onClose }: Props) {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  // A `default_value` of null means that no worth was given, which is not the same as 0. The
  // category and counting type start with codes that the two selects below offer, so a form with
  // nothing but a name can be sent.
  const { values, field, check } = useForm(
    {
      name: '',
      category: 'LEAD',
      counting_type: 'ONE_PER_CLICK',
      default_value: null as number | null,
      always_use_default: false,
    },
    ({ name }) => ({ name: !name.trim() && t('conversion.nameNeeded', 'Give it a name') }),
  )
  const create = useMutation({
    mutationFn: () => {
      const { name, category, counting_type, default_value, always_use_default } = values
      // Without a value, `value_settings` is left out altogether, so a switch turned on before the
      // value was emptied again is not sent either. A value of 25 with the switch off gives {
      // default_value: 25, always_use_default: false }, and 0 is sent too, as only null is left
      // out.
      const data = {
        name: name.trim(),
        category,
        conversion_type: 'WEBPAGE',
        counting_type,
        ...(default_value !== null && { value_settings: { default_value, always_use_default } }),
      }
      const order = { action: 'create_conversion_action', workspace_id, customer_id: account.account_id, data }
      return callFunction('google-ads-api', order)
    },
    onSuccess: onClose,
    // This is just the first part of the key in `conversionsQuery`, so the lists of every account
    // match it. It runs after a failure as well, and because the promise is returned, the button
    // keeps loading until the lists on screen have been fetched again.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['google-ads-conversions'] }),
    meta: { failureTitle: t('conversion.notCreated', 'The conversion could not be created') },
  })
  return (
    <Dialog
      title={t('conversion.new', 'New conversion')}
      text={t('conversion.newText', 'Google gives you a code for the page that people see afterwards.')}
      onClose={onClose}
      action={{
        label: t('conversion.create', 'Create conversion'),
        // `check` has to come first: a name of mere spaces fails it, and `mutate` is then not
        // reached.
        onClick: () => check() && create.mutate(),
        loading: create.isPending,
      }}
    >
      <div className="grid gap-4">
        <TextField
          {...field('name')}
          label={t('labels.name', 'Name')}
          placeholder={t('conversion.example', 'Order in the shop')}
          maxLength={100}
        />
        <Select
          {...field('category')}
          label={t('conversion.did', 'What people did')}
          options={Object.entries(useConversionCategories()).map(([value, label]) => ({ value, label }))}
        />
        <Select
          {...field('counting_type')}
          label={t('conversion.counts', 'After one click')}
          options={[
            { value: 'ONE_PER_CLICK', label: t('conversion.once', 'It counts once') },
            { value: 'MANY_PER_CLICK', label: t('conversion.each', 'Each counts, such as every order') },
          ]}
        />
        <MoneyField
          {...field('default_value')}
          label={t('conversion.value', 'Value')}
          help={t('conversion.valueHelp', 'What one is worth to you. You can leave this empty')}
          currency={account.currency}
          min={0}
        />
        {values.default_value !== null && (
          <Switch
            {...field('always_use_default')}
            label={t('conversion.always', 'Use this value even if the page reports another one')}
          />
        )}
      </div>
    </Dialog>
  )
}
