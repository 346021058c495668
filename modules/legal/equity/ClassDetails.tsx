import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ChoiceProperty, NumberProperty, TextProperty } from '~/shared/records/properties'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Switch } from '~/shared/ui/Switch'
import { antiDilutions, classTypes } from './equity'
import type { ShareClass } from './equityData'
import { useRegister } from './useEquity'
import { useNameOptions } from './useNameOptions'

type Props = { shareClass: ShareClass; save?: (changes: Partial<ShareClass>) => Promise<unknown> }

type Amount =
  | 'authorized_shares'
  | 'votes_per_share'
  | 'liquidation_preference'
  | 'conversion_ratio'
  | 'board_seats'
  | 'seniority_order'
type OptionalAmount = 'price_per_share' | 'participation_cap' | 'dividend_rate'
type Right = 'voting_rights' | 'pro_rata_rights' | 'drag_along' | 'tag_along'

/** What a share of this class gives its holder. */
export function ClassDetails({ shareClass, save }: Props) {
  const { t } = useTranslation('equity')
  const { currency } = useRegister()
  const { optionsOf, nameOf } = useNameOptions()
  const amount = (name: Amount) => ({
    value: shareClass[name],
    min: 0,
    save: save && ((value: number | null) => save({ [name]: value ?? 0 })),
  })
  const optional = (name: OptionalAmount) => ({
    value: shareClass[name],
    min: 0,
    save: save && ((value: number | null) => save({ [name]: value })),
  })
  const right = (name: Right, label: string) => (
    <Switch
      label={label}
      disabled={!save}
      value={shareClass[name]}
      onChange={(isOn) => void save?.({ [name]: isOn }).catch(() => undefined)}
    />
  )
  return (
    <>
      <PropertyList>
        <TextProperty
          label={t('name', 'Name')}
          value={shareClass.class_name}
          check={(name) => (name ? undefined : t('class.nameless', 'Give the share class a name'))}
          save={save && ((name) => save({ class_name: name ?? '' }))}
        />
        <ChoiceProperty
          isKey
          label={t('kind', 'Kind')}
          options={optionsOf(classTypes)}
          value={shareClass.class_type}
          show={(value) => nameOf(classTypes, value)}
          save={save && ((class_type) => save({ class_type: class_type ?? 'common' }))}
        />
        <NumberProperty isKey {...amount('authorized_shares')} label={t('authorized', 'Authorized')} />
        <NumberProperty
          {...optional('price_per_share')}
          label={t('price', 'Price of a share')}
          unit={` ${currency}`}
          decimals={6}
        />
        <NumberProperty {...amount('votes_per_share')} label={t('votesPerShare', 'Votes per share')} decimals={2} />
        <NumberProperty
          {...amount('liquidation_preference')}
          label={t('class.preference', 'Preference')}
          unit="×"
          decimals={2}
        />
        <NumberProperty
          {...optional('participation_cap')}
          label={t('class.cap', 'Participates to')}
          unit="×"
          decimals={2}
        />
        <NumberProperty {...optional('dividend_rate')} label={t('class.dividend', 'Dividend')} unit="%" decimals={2} />
        <ChoiceProperty
          label={t('class.dilution', 'Anti-dilution')}
          options={optionsOf(antiDilutions)}
          value={shareClass.anti_dilution_type}
          show={(value) => nameOf(antiDilutions, value)}
          save={save && ((anti_dilution_type) => save({ anti_dilution_type: anti_dilution_type ?? 'none' }))}
        />
        <NumberProperty
          {...amount('conversion_ratio')}
          label={t('class.conversion', 'Converts at')}
          unit="×"
          decimals={4}
        />
        <NumberProperty {...amount('board_seats')} label={t('class.seats', 'Board seats')} />
        <NumberProperty {...amount('seniority_order')} label={t('class.seniority', 'Rank')} />
      </PropertyList>
      <div className="mt-4 grid gap-3">
        {right('voting_rights', t('votes', 'Its holders vote'))}
        {right('pro_rata_rights', t('class.proRata', 'May buy their part of new shares'))}
        {right('drag_along', t('class.drag', 'Have to sell with the majority'))}
        {right('tag_along', t('class.tag', 'May sell with the majority'))}
      </div>
    </>
  )
}
