/*
 * Lets people choose whom a campaign is for, by country, gender, age and interests, or by applying
 * a saved set to the targeting. It holds no state: each field sends a whole new targeting object
 * to onChange. The ages on offer depend on the platform, and so does the set picker, which is
 * keyed by it and therefore starts afresh when the platform changes.
 */
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adAgesOf, adAgesWithin, oldestAdAge } from '~/packages/core/marketing/adAges'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { GenderField } from '~/modules/marketing/ads/targeting/GenderField'
import { InterestsField } from '~/modules/marketing/ads/targeting/InterestsField'
import { applyTargetSet } from '~/modules/marketing/ads/targeting/targetSets'
import { TargetSetPicker } from '~/modules/marketing/ads/targeting/TargetSetPicker'
import type { AdForm } from './adForm'

/**
 * Options carry the age as text, and the handlers turn it back with Number. Only the oldest age
 * gets a plus in its label; its value stays the bare number.
 */
const ageOption = (age: number) => ({ value: String(age), label: age === oldestAdAge ? `${age}+` : String(age) })

type Props = {
  form: AdForm
  /** The network's own id of the account that pays. */
  account: string | undefined
  /**
   * Gets the complete targeting, not just the part that changed.
   */
  onChange: (targeting: AdForm['targeting']) => void
}

/** For whom a campaign is. */
export function AudienceFields({ form: { platform, targeting }, account, onChange }: Props) {
  const { t, i18n } = useTranslation('ads')
  // Networks tell people apart by groups of ages, each by its own.
  const ages = adAgesOf(platform)
  // The groups that the stored ages cover. The selects show the start of the first and the end of
  // the last. Their options cannot cross: with groups 18–24, 25–34 and 35–44 and an age_max of 34,
  // the lower select offers 18 and 25 but not 35.
  const chosen = adAgesWithin(platform, targeting)
  // Lays the changes over the present targeting, so parts that have no field here, such as
  // behaviors and custom_audiences, are carried along unchanged.
  const target = (changes: Partial<AdForm['targeting']>) => onChange({ ...targeting, ...changes })
  return (
    <>
      <h3 className="mt-6 text-sm font-semibold">{t('audience', 'Audience')}</h3>
      <div className="mt-2 grid gap-4 sm:grid-cols-2">
        <div className="empty:hidden sm:col-span-2">
          <TargetSetPicker
            key={platform}
            platform={platform}
            onApply={(set) => onChange(applyTargetSet(targeting, set, platform))}
          />
        </div>
        <MultiSelect
          label={t('countries', 'Countries')}
          value={targeting.locations}
          onChange={(locations) => target({ locations })}
          options={countryOptions(i18n.language)}
        />
        <div className="grid grid-cols-[4fr_3fr_3fr] gap-2">
          <GenderField value={targeting.genders} onChange={(genders) => target({ genders })} />
          <Select
            label={t('ageFrom', 'From age')}
            value={String(chosen[0]?.from)}
            onChange={(age) => target({ age_min: Number(age) })}
            options={ages.filter(({ from }) => from <= targeting.age_max).map(({ from }) => ageOption(from))}
          />
          <Select
            label={t('ageTo', 'To age')}
            value={String(chosen.at(-1)?.to)}
            onChange={(age) => target({ age_max: Number(age) })}
            options={ages.filter(({ to }) => to >= targeting.age_min).map(({ to }) => ageOption(to))}
          />
        </div>
        <div className="sm:col-span-2">
          <InterestsField
            platform={platform}
            account={account}
            value={targeting.interests}
            onChange={(interests) => target({ interests })}
          />
        </div>
      </div>
    </>
  )
}
