import { Plus, Trash2 } from 'lucide-react'
import { countryOptions } from '~/packages/core/countries'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { oldestAdAge } from '~/packages/core/marketing/adAges'
import { anyOlderAge, emptyPersona, type Persona } from '~/packages/core/marketing/programs/adProgramSpec'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { GenderField } from '~/modules/marketing/ads/targeting/GenderField'
import { deviceNames, placementNames } from '~/modules/marketing/ads/programs/programs'
import { FieldPlace } from './FieldPlace'
import { KeywordGroups } from './KeywordGroups'
import { SavedAudiences } from './SavedAudiences'
import type { StepProps } from './stepProps'
import { TakenBy } from './TakenBy'

/** For whom the ads are. Each field names the networks that take it, where others don't. */
export function AudienceStep(props: StepProps) {
  const { t, i18n } = useTranslation('adPrograms')
  const { draft, networks, takers } = props
  const { spec, change } = draft
  const { targeting, brand } = spec
  const { geo, personas, languages = [], devices = [], placements = [] } = targeting
  const set = (changes: Partial<typeof targeting>) => change({ targeting: { ...targeting, ...changes } })
  const placed = (type: string) => geo.included.filter((one) => one.type === type).map(({ value }) => value)
  const countries = placed('country')
  const goTo = (type: 'country' | 'city', values: string[]) => ({
    included: [...geo.included.filter((one) => one.type !== type), ...values.map((value) => ({ type, value }))],
  })
  return (
    <div className="grid max-w-form gap-8">
      <div className="grid gap-4 sm:grid-cols-2">
        <FieldPlace name="targeting.geo.included">
          <MultiSelect
            label={t('audience.countries', 'Countries')}
            value={countries}
            onChange={(codes) =>
              change({
                targeting: { ...targeting, geo: goTo('country', codes) },
                brand: { ...brand, targetCountries: codes },
              })
            }
            options={countryOptions(i18n.language)}
          />
        </FieldPlace>
        <div>
          <TagInput
            label={t('audience.cities', 'Cities')}
            help={t('audience.citiesHelp', 'In these countries. Without any, the ads are shown everywhere there.')}
            value={placed('city')}
            onChange={(names) => set({ geo: goTo('city', names) })}
          />
          <TakenBy field="cities" {...{ networks, takers }} />
        </div>
        <div>
          <MultiSelect
            label={t('audience.languages', 'Languages')}
            placeholder={t('audience.any', 'Any')}
            value={languages}
            onChange={(codes) => set({ languages: codes })}
            options={languageOptions(i18n.language)}
          />
          <TakenBy field="languages" {...{ networks, takers }} />
        </div>
        <FieldPlace name="targeting.devices">
          <MultiSelect
            label={t('audience.devices', 'Devices')}
            placeholder={t('audience.any', 'Any')}
            value={devices}
            onChange={(chosen) => set({ devices: chosen })}
            options={Object.entries(deviceNames).map(([value, words]) => ({
              value,
              label: t(words.key, words.english),
            }))}
          />
          <TakenBy field="devices" {...{ networks, takers }} />
        </FieldPlace>
        {networks.includes('meta') && (
          <MultiSelect
            label={t('audience.placements', 'Placements at Meta')}
            placeholder={t('audience.automatic', 'Chosen by Meta')}
            value={placements.find(({ platform }) => platform === 'meta')?.types ?? []}
            onChange={(types) =>
              set({
                placements: [
                  ...placements.filter(({ platform }) => platform !== 'meta'),
                  ...(types.length > 0 ? [{ platform: 'meta', types }] : []),
                ],
              })
            }
            options={Object.entries(placementNames).map(([value, words]) => ({
              value,
              label: t(words.key, words.english),
            }))}
          />
        )}
      </div>
      <FieldPlace name="targeting.personas">
        <People personas={personas} onChange={(next) => set({ personas: next })} />
        <TakenBy field="personas" {...{ networks, takers }} />
      </FieldPlace>
      {networks.includes('google') && <KeywordGroups {...props} />}
      <SavedAudiences {...props} />
    </div>
  )
}

const ages = [18, 25, 35, 45, 55, oldestAdAge]
/** The last age of each group, and everybody beyond. */
const ends = [24, 34, 44, 54, 64, anyOlderAge]
const ageName = (age: number) => (age === anyOlderAge ? `${oldestAdAge}+` : String(age))

/** Groups of people, each with its own ages, gender and interests. */
function People({ personas, onChange }: { personas: Persona[]; onChange: (personas: Persona[]) => void }) {
  const { t } = useTranslation('adPrograms')
  const change = (at: number, changes: Partial<Persona>) =>
    onChange(personas.map((one, place) => (place === at ? { ...one, ...changes } : one)))
  return (
    <>
      <h3 className="heading text-lg">{t('audience.people', 'Groups of people')}</h3>
      <ul className="mt-3 grid gap-3">
        {personas.map((persona, at) => {
          const { name, demographics, interests } = persona
          const who = (changes: Partial<Persona['demographics']>) =>
            change(at, { demographics: { ...demographics, ...changes } })
          return (
            // oxlint-disable-next-line react/no-array-index-key -- two may have the same name while they are typed
            <li key={at} className="grid gap-3 rounded-lg border p-4 sm:grid-cols-[1fr_6rem_6rem_8rem]">
              <div className="flex items-end gap-2 sm:col-span-4">
                <div className="min-w-0 flex-1">
                  <TextField
                    label={t('audience.groupName', 'Name of the group')}
                    maxLength={100}
                    value={name}
                    onChange={(next) => change(at, { name: next })}
                  />
                </div>
                <IconButton
                  icon={Trash2}
                  label={t('audience.removeGroup', 'Remove {{name}}', { name })}
                  onClick={() => onChange(personas.filter((_, place) => place !== at))}
                />
              </div>
              <TagInput
                label={t('audience.interests', 'Interests')}
                placeholder={t('audience.anyInterests', 'Whatever they care about')}
                value={interests}
                onChange={(next) => change(at, { interests: next })}
              />
              <Select
                label={t('audience.ageFrom', 'From age')}
                value={String(demographics.ageMin)}
                onChange={(age) => who({ ageMin: Number(age) })}
                options={ages.map((age) => ({
                  value: String(age),
                  label: String(age),
                  disabled: age > demographics.ageMax,
                }))}
              />
              <Select
                label={t('audience.ageTo', 'To age')}
                value={String(demographics.ageMax)}
                onChange={(age) => who({ ageMax: Number(age) })}
                options={ends.map((age) => ({
                  value: String(age),
                  label: ageName(age),
                  disabled: age < demographics.ageMin,
                }))}
              />
              <GenderField value={demographics.genders} onChange={(genders) => who({ genders })} />
            </li>
          )
        })}
      </ul>
      <div className="mt-3">
        <Button
          icon={Plus}
          onClick={() =>
            onChange([
              ...personas,
              emptyPersona(t('audience.group', 'Group {{number}}', { number: personas.length + 1 })),
            ])
          }
        >
          {t('audience.addGroup', 'Add a group')}
        </Button>
      </div>
    </>
  )
}
