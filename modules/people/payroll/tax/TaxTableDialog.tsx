import { useMutation } from '@tanstack/react-query'
import { Plus, X } from 'lucide-react'
import * as v from 'valibot'
import { usePlatformTaxJurisdictions } from '~/modules/people/services/usePlatformTaxJurisdictions'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { PayTaxTable } from './taxData'

type Bracket = { min: number; rate: number }
type Contribution = { name: string; rate: number }

const brackets = v.array(v.looseObject({ min: v.number(), rate: v.number() }))
const contributions = v.array(v.looseObject({ name: v.string(), rate: v.number() }))
const bracketsOf = (stored: Json): Bracket[] =>
  v.is(brackets, stored) ? stored.map(({ min, rate }) => ({ min, rate })) : []
const contributionsOf = (stored: Json): Contribution[] =>
  v.is(contributions, stored) ? stored.map(({ name, rate }) => ({ name, rate })) : []

/** Each part of a scale ends where the next one begins. */
const writtenBrackets = (typed: Bracket[]) => {
  const sorted = typed.toSorted((a, b) => a.min - b.min)
  return sorted.map((one, index) => ({ ...one, max: sorted[index + 1]?.min ?? null }))
}

type Props = { table?: PayTaxTable; country: string; year: number; onClose: () => void }

/** A scale for one country and year. It can begin from one that the platform knows. */
export function TaxTableDialog({ table, country, year, onClose }: Props) {
  const { t, i18n } = useTranslation('payroll')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { jurisdictions } = usePlatformTaxJurisdictions()
  const form = useForm(
    () => ({
      name: table?.name ?? '',
      country_code: table?.country_code ?? country,
      region_code: table?.region_code ?? '',
      category: table?.category ?? 'resident',
      tax_year: (table?.tax_year ?? year) as number | null,
      standard_deduction: table?.standard_deduction ?? null,
      personal_exemption: table?.personal_exemption ?? null,
      brackets: table ? bracketsOf(table.brackets) : [{ min: 0, rate: 0 }],
      employee: contributionsOf(table?.employee_contributions ?? null),
      employer: contributionsOf(table?.employer_contributions ?? null),
    }),
    (typed) => ({
      name: !typed.name.trim() && t('tax.noName', 'Enter a name'),
      country_code: !typed.country_code && t('tax.noCountry', 'Choose a country'),
      tax_year: !typed.tax_year && t('tax.noYear', 'Enter a year'),
    }),
  )
  const { values, field, change } = form
  const save = useMutation({
    mutationFn: async () => {
      const { employee, employer, tax_year, ...rest } = values
      const row = {
        ...rest,
        name: rest.name.trim(),
        region_code: rest.region_code.trim() || null,
        category: rest.category.trim() || 'resident',
        tax_year: tax_year ?? year,
        brackets: writtenBrackets(rest.brackets),
        employee_contributions: employee.filter(({ name }) => name.trim()),
        employer_contributions: employer.filter(({ name }) => name.trim()),
        workspace_id: caller().workspaceId,
        ...(table && { id: table.id }),
      }
      requireChanged(
        (await backendClient.from('payroll_tax_jurisdictions').upsert(row).select('id').throwOnError()).data,
      )
    },
    onSuccess: async () => {
      await refresh('payroll_tax_jurisdictions')
      onClose()
    },
    meta: {
      failureTitle: t(
        'tax.notSaved',
        'There is a table for this country, year and category already, or it could not be saved',
      ),
    },
  })
  const loadPreset = (id: string) => {
    const preset = jurisdictions.find((one) => one.id === id)
    if (!preset) return
    change((before) => ({
      name: preset.name ?? before.name,
      country_code: preset.country_code,
      region_code: preset.region_code ?? before.region_code,
      tax_year: preset.tax_year,
      standard_deduction: preset.standard_deduction ?? before.standard_deduction,
      personal_exemption: preset.personal_exemption ?? before.personal_exemption,
      brackets: preset.brackets ? bracketsOf(preset.brackets) : before.brackets,
      employee: preset.employee_contributions ? contributionsOf(preset.employee_contributions) : before.employee,
      employer: preset.employer_contributions ? contributionsOf(preset.employer_contributions) : before.employer,
    }))
    showToast({ title: t('tax.presetLoaded', 'Preset loaded') })
  }
  return (
    <Dialog
      size="lg"
      title={table ? t('tax.edit', 'Edit tax table') : t('tax.new', 'New Tax Table')}
      onClose={onClose}
      action={{
        label: table ? t('common:saveChanges', 'Save changes') : t('tax.create', 'Create tax table'),
        loading: save.isPending,
        onClick: () => {
          if (form.check()) save.mutate()
        },
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        {jurisdictions.length > 0 && (
          <Select
            label={t('tax.preset', 'Begin from')}
            placeholder={t('tax.presetNone', 'An empty table')}
            options={jurisdictions.map(({ id, name, country_code, tax_year }) => ({
              value: id,
              label: `${name ?? country_code}, ${tax_year}`,
            }))}
            value={null}
            onChange={loadPreset}
          />
        )}
        <TextField
          {...field('name')}
          required
          label={t('deduction.name', 'Name')}
          help={t('deduction.nameHelp', 'As it stands on the payslip')}
        />
        <Combobox
          {...field('country_code')}
          required
          label={t('tax.country', 'Country')}
          options={countryOptions(i18n.language)}
          onChange={(next) => change({ country_code: next ?? '' })}
        />
        <NumberField
          {...field('tax_year')}
          required
          isYear
          min={2000}
          max={2100}
          decimals={0}
          label={t('tax.year', 'Year')}
        />
        <TextField
          {...field('category')}
          label={t('tax.category', 'For')}
          help={t('tax.categoryHelp', 'As in the record of the employee, such as “resident”')}
        />
        <NumberField
          {...field('standard_deduction')}
          min={0}
          decimals={2}
          label={t('tax.free', 'Free of tax in a year')}
        />
      </div>
      <Steps values={values.brackets} onChange={(steps) => change({ brackets: steps })} />
      <div className="mt-5 grid gap-5 sm:grid-cols-2">
        <Contributions
          title={t('tax.employee', 'Employee %')}
          values={values.employee}
          onChange={(employee) => change({ employee })}
        />
        <Contributions
          title={t('tax.employer', 'Employer %')}
          values={values.employer}
          onChange={(employer) => change({ employer })}
        />
      </div>
    </Dialog>
  )
}

type ContributionsProps = { title: string; values: Contribution[]; onChange: (next: Contribution[]) => void }

function Contributions({ title, values, onChange }: ContributionsProps) {
  const { t } = useTranslation('payroll')
  return (
    <section aria-label={title} className="grid content-start gap-2">
      <h3 className="text-sm font-semibold">{title}</h3>
      {values.map((one, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- a name may be typed twice
        <div key={index} className="flex items-end gap-2">
          <TextField
            label={t('deduction.name', 'Name')}
            value={one.name}
            onChange={(name) => onChange(values.with(index, { ...one, name }))}
          />
          <NumberField
            label="%"
            min={0}
            max={100}
            decimals={3}
            value={one.rate}
            onChange={(rate) => onChange(values.with(index, { ...one, rate: rate ?? 0 }))}
          />
          <IconButton
            icon={X}
            label={t('tax.removePart', 'Remove')}
            onClick={() => onChange(values.toSpliced(index, 1))}
          />
        </div>
      ))}
      <div>
        <Button size="sm" icon={Plus} onClick={() => onChange([...values, { name: '', rate: 0 }])}>
          {t('tax.addContribution', 'Add a contribution')}
        </Button>
      </div>
    </section>
  )
}

function Steps({ values, onChange }: { values: Bracket[]; onChange: (next: Bracket[]) => void }) {
  const { t } = useTranslation('payroll')
  return (
    <section aria-label={t('tax.brackets', 'Tax on a year’s pay')} className="mt-5 grid gap-2">
      <h3 className="text-sm font-semibold">{t('tax.brackets', 'Tax on a year’s pay')}</h3>
      {values.map((bracket, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- parts have nothing else of their own
        <div key={index} className="flex items-end gap-2">
          <NumberField
            label={t('tax.from', 'From')}
            min={0}
            decimals={2}
            value={bracket.min}
            onChange={(min) => onChange(values.with(index, { ...bracket, min: min ?? 0 }))}
          />
          <NumberField
            label={t('tax.rate', 'Tax')}
            unit="%"
            min={0}
            max={100}
            decimals={3}
            value={bracket.rate}
            onChange={(rate) => onChange(values.with(index, { ...bracket, rate: rate ?? 0 }))}
          />
          <IconButton
            icon={X}
            label={t('tax.removePart', 'Remove')}
            onClick={() => onChange(values.toSpliced(index, 1))}
          />
        </div>
      ))}
      <div>
        <Button size="sm" icon={Plus} onClick={() => onChange([...values, { min: 0, rate: 0 }])}>
          {t('tax.addPart', 'Add a step')}
        </Button>
      </div>
    </section>
  )
}
