/*
 * Lists the properties of one asset and lets them be edited in place. Small helpers pair a
 * column's value with a `save` for that column, and the pair is spread into the matching editor. A
 * change therefore travels as a partial asset with just the touched columns, and leaves the others
 * alone. Without `save` from the caller the helpers pass on `undefined`, and nothing here can
 * write. The depreciation rows are worked out from the asset itself, so they follow once a changed
 * asset comes in.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Amount } from '~/modules/finance/services/cells'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import {
  ChoiceProperty,
  DayProperty,
  LongTextProperty,
  MoneyProperty,
  NumberProperty,
  PersonProperty,
  TextProperty,
} from '~/shared/records/properties'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { useToday } from '~/shared/ui/useToday'
import { AssetBadge, AssetValue } from './assetColumns'
import { categories, cycles, methods } from './assets'
import type { Asset } from './assetsData'
import { computeDepreciationToDate } from './depreciation'
import { useTextOptions } from '~/shared/records/useTextOptions'

/**
 * Leaving out `save` makes the list read-only. It returns a promise so that an editor can learn
 * how the write ended; `AssetScreen` passes one that rejects on failure.
 */
type Props = { asset: Asset; save?: (changes: Partial<Asset>) => Promise<unknown> }

/** What is known of an asset, and what it is worth. Each line is changed in its place. */
export function AssetDetails({ asset, save }: Props) {
  const { t } = useTranslation('equipment')
  // An asset without a currency is shown in USD. This is for display: none of the saves below
  // writes the currency back.
  const currency = asset.currency ?? 'USD'
  const people = useWorkspacePeople()
  const { entities } = useWorkspaceEntities()
  // Computed for a disposed asset too, because `useToday` is a hook and may not sit behind a
  // condition. Only the two rows that show the result are left out then.
  const lost = computeDepreciationToDate(asset, useToday())
  // The names on the left must match the order of the calls. The lists are interchangeable for the
  // type checker, so a swap would put the wrong choices under a label without an error.
  const [categoryOptions, methodOptions, cycleOptions] = [
    useTextOptions(categories),
    useTextOptions(methods),
    useTextOptions(cycles),
  ]
  const companyOptions = entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))
  // For columns that may be empty: whatever the editor returns is written, null included, so
  // clearing the place sends `{ location: null }`. `Name` ties the value's type to the chosen
  // column.
  const field = <Name extends keyof Asset>(name: Name) => ({
    value: asset[name],
    save: save && ((value: Asset[Name]) => save({ [name]: value })),
  })
  /** One that an asset always has: an empty field keeps what was there. */
  const kept = <Name extends keyof Asset>(name: Name) => ({
    value: asset[name],
    save: save && ((value: Asset[Name] | null) => save({ [name]: value ?? asset[name] })),
  })
  type Sum = 'purchase_price' | 'salvage_value' | 'insurance_premium' | 'insurance_coverage_amount'
  // `least` is what an emptied sum is stored as. Clearing the price saves 0, while clearing the
  // insurance premium, which passes null, saves null and so keeps "not known" apart from "costs
  // nothing". Only the number is taken from the editor's answer.
  const money = (name: Sum, least: number | null = 0) => ({
    keepsCurrency: true,
    value: { value: asset[name], currency },
    save: save && (({ value }: { value: number | null }) => save({ [name]: value ?? least })),
  })
  // Builds on `kept`, so a choice can be changed but not emptied: null from the editor saves the
  // present value again.
  const choice = (
    name: 'category' | 'depreciation_method' | 'maintenance_cycle' | 'entity_id',
    options: typeof methodOptions,
  ) => ({
    ...kept(name),
    options,
    // A value that is not among the options, such as a company missing from the loaded list, is
    // shown as stored.
    show: (value: string | null) => options.find((option) => option.value === value)?.label ?? value,
  })
  // The name needs its own check because `kept` replaces null only, and an empty string would pass
  // through it. The holder's id and name are saved together so that they stay in step; an id that
  // matches nobody gives a null name. The company can be picked only when there is more than one.
  // The two long texts have different `draftOf` keys, as both belong to the same asset.
  return (
    <PropertyList>
      <Property label={t('value', 'Value today')} value={asset} isKey show={(one) => <AssetValue asset={one} />} />
      <Property
        label={t('status', 'Status')}
        value={asset.status}
        isKey
        show={(status) => <AssetBadge status={status} />}
      />
      {asset.status !== 'disposed' && (
        <>
          <Property
            label={t('lost', 'Lost so far')}
            value={lost.accumulated}
            show={(amount) => <Amount value={amount} currency={currency} />}
          />
          <Property
            label={t('monthly', 'Each month')}
            value={lost.monthlyRate}
            show={(amount) => <Amount value={amount} currency={currency} />}
          />
        </>
      )}
      <TextProperty
        label={t('name', 'Name')}
        {...kept('asset_name')}
        check={(name) => (name ? undefined : t('nameless', 'Give the asset a name'))}
      />
      <TextProperty label={t('code', 'Code')} {...field('asset_code')} />
      <ChoiceProperty label={t('category', 'Category')} {...choice('category', categoryOptions)} />
      {entities.length > 1 && (
        <ChoiceProperty label={t('company', 'Entity')} {...choice('entity_id', companyOptions)} />
      )}
      <PersonProperty
        label={t('holder', 'Held by')}
        value={asset.assigned_to}
        save={
          save &&
          ((id) => save({ assigned_to: id, assigned_to_name: people.find((person) => person.id === id)?.name ?? null }))
        }
      />
      <TextProperty label={t('location', 'Place')} {...field('location')} />
      <TextProperty label={t('serial', 'Serial number')} {...field('serial_number')} />
      <DayProperty label={t('bought', 'Bought')} {...kept('purchase_date')} />
      <MoneyProperty label={t('price', 'Price')} {...money('purchase_price')} />
      <MoneyProperty label={t('salvage', 'Worth at the end')} {...money('salvage_value')} />
      <NumberProperty label={t('life', 'Life in months')} min={1} max={1200} {...kept('useful_life_months')} />
      <ChoiceProperty label={t('methodLabel', 'Depreciation')} {...choice('depreciation_method', methodOptions)} />
      <DayProperty label={t('warranty', 'Warranty ends')} {...field('warranty_expiry')} />
      <ChoiceProperty label={t('cycleLabel', 'Maintenance')} {...choice('maintenance_cycle', cycleOptions)} />
      <Property
        label={t('maintenanceCost', 'Spent on maintenance')}
        value={asset.total_maintenance_cost}
        show={(amount) => <Amount value={amount} currency={currency} />}
      />
      <TextProperty label={t('insurer', 'Insured with')} {...field('insurance_provider')} />
      <TextProperty label={t('policy', 'Policy number')} {...field('insurance_policy_number')} />
      <MoneyProperty label={t('premium', 'Premium')} {...money('insurance_premium', null)} />
      <MoneyProperty label={t('coverage', 'Covered up to')} {...money('insurance_coverage_amount', null)} />
      <DayProperty label={t('insuranceEnds', 'Insurance ends')} {...field('insurance_expiry_date')} />
      <LongTextProperty
        draftOf={`${asset.id}:insurance`}
        label={t('insuranceNotes', 'About the insurance')}
        {...field('insurance_notes')}
      />
      <LongTextProperty draftOf={asset.id} label={t('description', 'Description')} {...field('description')} />
    </PropertyList>
  )
}
