import { taxCategoryName, taxCategoryOf } from './taxCategory'
import { Plus, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import type { Bracket, Contribution, TypedTaxTable } from './taxTable'

/** A tax table as somebody types it. */
export function useTaxTableForm(begin: () => TypedTaxTable) {
  const { t } = useTranslation('payroll')
  return useForm(begin, (typed) => ({
    name: !typed.name.trim() && t('tax.noName', 'Enter a name'),
    country_code: !typed.country_code && t('tax.noCountry', 'Choose a country'),
    tax_year: !typed.tax_year && t('tax.noYear', 'Enter a year'),
  }))
}

type Props = {
  form: ReturnType<typeof useTaxTableForm>
  /** The first field. */
  first?: ReactNode
}

/** For whom a table is, what is withheld by it, and what employers add. */
export function TaxTableFields({ form: { values, field, change }, first }: Props) {
  const { t, i18n } = useTranslation('payroll')
  return (
    <>
      <div className="grid gap-4 sm:grid-cols-2">
        {first}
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
          value={taxCategoryName(values.category, t)}
          onChange={(typed) => change({ category: taxCategoryOf(typed, t) })}
          label={t('tax.category', 'Tax category')}
          help={t('tax.categoryHelp', 'As in the record of the employee, such as “resident”')}
        />
        <NumberField
          {...field('standard_deduction')}
          min={0}
          decimals={2}
          label={t('tax.free', 'Tax-free amount per year')}
        />
      </div>
      <Steps values={values.brackets} country={values.country_code} onChange={(steps) => change({ brackets: steps })} />
      <div className="mt-5 grid gap-5 sm:grid-cols-2">
        <Contributions
          title={t('tax.employee', 'Employee %')}
          values={values.employee}
          onChange={(employee) => change({ employee })}
        />
        <Contributions
          title={t('tax.employer', 'Employer %')}
          note={
            values.country_code === 'AU' &&
            t('tax.superApart', 'Superannuation is added to each pay run by itself. Leave it out here.')
          }
          values={values.employer}
          onChange={(employer) => change({ employer })}
        />
      </div>
    </>
  )
}

type ContributionsProps = {
  title: string
  note?: ReactNode
  values: Contribution[]
  onChange: (next: Contribution[]) => void
}

function Contributions({ title, note, values, onChange }: ContributionsProps) {
  const { t } = useTranslation('payroll')
  return (
    <section aria-label={title} className="grid content-start gap-2">
      <h3 className="text-sm font-semibold">{title}</h3>
      {note && <p className="text-sm text-muted-foreground">{note}</p>}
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

type StepsProps = { values: Bracket[]; country: string; onChange: (next: Bracket[]) => void }

function Steps({ values, country, onChange }: StepsProps) {
  const { t } = useTranslation('payroll')
  return (
    <section aria-label={t('tax.brackets', 'Tax on a year’s pay')} className="mt-5 grid gap-2">
      <h3 className="text-sm font-semibold">{t('tax.brackets', 'Tax on a year’s pay')}</h3>
      {values.length === 0 && (
        <p className="text-sm text-muted-foreground">
          {country === 'US'
            ? t('tax.usualSteps', 'Without steps, 22% is withheld')
            : t('tax.noSteps', 'Without steps, no tax is withheld')}
        </p>
      )}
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
