/*
 * Lets somebody add a payroll rule or edit an existing one in the same form, and stores it as a
 * row of payroll_compliance_rules. The values live in the form state. On saving, RecordForm hands
 * over an id, and the mutation joins the values with that id, a currency, a country code and the
 * workspace of the caller before it upserts them. Whether a rule was passed in decides the
 * starting values and whether a toast confirms the save.
 */
import { useMutation } from '@tanstack/react-query'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { countryCode } from '~/packages/core/countries'
import { currencyOfCountry } from '~/packages/core/currencyOfCountry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { currenciesWith } from '~/shared/ui/currencies'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { PayrollRule } from './ComplianceScreen'
import { ruleCategories } from './ruleCategories'

export function RuleDialog({ rule, onClose }: { rule?: PayrollRule; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const lacks = t('rule.required', 'Fill required fields')
  // Missing texts start as '' so that trim() works in the check below, while rate and threshold
  // keep null, which tells "not given" from a real 0. A name made of spaces counts as empty.
  const form = useForm(
    () => ({
      country: rule?.country ?? '',
      rule_name: rule?.rule_name ?? '',
      category: rule?.category ?? 'tax',
      rate: rule?.rate ?? null,
      threshold: rule?.threshold ?? null,
      currency: rule?.currency ?? '',
      description: rule?.description ?? '',
    }),
    ({ country, rule_name }) => ({ country: !country.trim() && lacks, rule_name: !rule_name.trim() && lacks }),
  )
  const { field, values, change } = form
  // That of the country, until somebody chooses another one.
  const currency = values.currency || currencyOfCountry(countryCode(values.country) ?? '')
  const save = useMutation({
    mutationFn: async (id: string) => {
      const country = values.country.trim()
      // The order matters: country and currency stand after the spread, so the trimmed country and
      // the currency on display replace what the form holds. Without this, a currency nobody
      // picked would be stored as ''.
      const row = {
        ...values,
        id,
        country,
        currency,
        country_code: countryCode(country) ?? country.slice(0, 2).toUpperCase(),
        workspace_id: caller().workspaceId,
      }
      // select('id') makes the upsert return the written rows, which requireChanged needs as its
      // proof. Saving again with the same id updates that row and adds no second one.
      requireChanged(
        (await backendClient.from('payroll_compliance_rules').upsert(row).select('id').throwOnError()).data,
      )
    },
    // The refresh is awaited, so mutateAsync, and with it onSave, settles after the refresh has
    // finished.
    onSuccess: async () => {
      if (!rule) showToast({ title: t('rule.added', 'Compliance rule added') })
      await refresh('payroll_compliance_rules')
    },
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  return (
    <RecordForm
      title={t('rule.new', 'New Rule')}
      action={t('rule.add', 'Add rule')}
      form={form}
      edited={rule && { id: rule.id, name: rule.rule_name }}
      onSave={(id) => save.mutateAsync(id)}
      onClose={onClose}
    >
      <TextField {...field('country')} required label={t('tax.country', 'Country')} />
      <TextField {...field('rule_name')} required label={t('rule.name', 'Rule')} />
      <Select
        {...field('category')}
        label={t('single.type', 'Kind')}
        options={useTextOptions<string>(ruleCategories)}
      />
      <NumberField {...field('rate')} unit="%" decimals={3} label={t('rule.rate', 'Rate')} />
      <MoneyField
        {...field('threshold')}
        min={0}
        currency={currency}
        currencies={currenciesWith(currency)}
        onCurrencyChange={(chosen) => change({ currency: chosen })}
        label={t('rule.threshold', 'Applies from this amount')}
      />
      <Textarea {...field('description')} label={t('contractor.description', 'Description')} />
    </RecordForm>
  )
}
