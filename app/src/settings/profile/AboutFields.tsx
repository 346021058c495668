import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { COUNTRY_DIAL_PREFIXES, countryDialPrefix } from '~/packages/core/contactCards/phoneNumbers'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import type { Profile } from '~/packages/core/people/profilesData'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Combobox } from '~/shared/ui/Combobox'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { PhotoField } from '~/shared/people/photo/PhotoField'
import type { WordName } from './profileFields'
import type { ProfileForm } from './useProfileForm'
import { NameOrder } from '~/shared/people/NameOrder'

type Props = { profile: Profile; form: ProfileForm; asked: string | null }

const dialCodes = [...new Set(COUNTRY_DIAL_PREFIXES.map(({ prefix }) => prefix))]
  .toSorted((a, b) => Number(a) - Number(b))
  .map((value) => ({ value, label: value }))

export function AboutFields({ profile, form, asked }: Props) {
  const { t, i18n } = useTranslation('ui-settings')
  const countries = useMemo(() => countryOptions(i18n.language), [i18n.language])
  const field = (name: WordName) => ({ ...form.field(name), autoFocus: asked === name })
  const { value: dialCode, onChange: changeDialCode } = form.field('phone_country_code')
  const { value: country, onChange: changeCountry } = form.field('country')
  const { currentWorkspace } = useCurrentWorkspace()
  return (
    <>
      <FormSection title={t('profile.you', 'You')} text={t('profile.youText', 'This is how your colleagues see you')}>
        <PhotoField profile={profile} isAsked={asked === 'avatar_url'} />
        <div className="sm:col-span-2">
          <TextField label={t('profile.name', 'Name')} autoComplete="name" required {...field('display_name')} />
        </div>
        <NameOrder
          first={
            <TextField
              label={t('profile.firstName', 'First name')}
              autoComplete="given-name"
              {...field('first_name')}
            />
          }
          last={
            <TextField label={t('profile.lastName', 'Last name')} autoComplete="family-name" {...field('last_name')} />
          }
        />
        <TextField label={t('profile.job', 'Job title')} autoComplete="organization-title" {...field('job_title')} />
        <TextField label={t('profile.department', 'Department')} {...field('department')} />
        <div className="sm:col-span-2">
          <Textarea label={t('profile.bio', 'About you')} {...field('bio')} />
        </div>
      </FormSection>
      <FormSection title={t('profile.contact', 'How to reach you')}>
        <TextField
          label={t('profile.email', 'Email address')}
          help={t('profile.emailHelp', 'You sign in with this address')}
          value={profile.email ?? ''}
          onChange={() => undefined}
          readOnly
        />
        <div className="flex gap-2">
          <div className="w-24 shrink-0">
            <Select
              label={t('profile.dialCode', 'Country code')}
              options={dialCodes}
              value={
                dialCode || countryDialPrefix(country || (countryOfWorkspace(currentWorkspace) ?? browserCountry()))
              }
              onChange={changeDialCode}
            />
          </div>
          <TextField label={t('profile.phone', 'Phone')} type="tel" autoComplete="tel-national" {...field('phone')} />
        </div>
        <TextField label={t('profile.city', 'City')} autoComplete="address-level2" {...field('city')} />
        <Combobox
          label={t('profile.country', 'Country')}
          options={countries}
          value={country}
          onChange={changeCountry}
        />
      </FormSection>
      <FormSection title={t('profile.business', 'Your business')}>
        <TextField
          label={t('profile.businessName', 'Business name')}
          autoComplete="organization"
          {...field('business_name')}
        />
        <TextField label={t('profile.industry', 'Industry')} {...field('industry')} />
      </FormSection>
    </>
  )
}
