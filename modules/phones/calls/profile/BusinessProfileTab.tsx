/*
 * Lets a workspace fill in its business profile, save it and register it for texting to the United
 * States. The tab loads the profile and hands it to the form, which keeps a baseline of what was
 * last saved and compares the typed values with it. Saving sends the differences alone and then
 * moves the baseline. Registering saves first, because its own request carries just the workspace
 * id and none of the typed details. The status of the registration decides whether the Register
 * button and the last problem are shown.
 */
import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { telephonyQuery } from '~/modules/phones/calls/softphone/telephonyQuery'
import { telephonySettings } from '~/modules/phones/services/calls/telephonySettings'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  type BusinessProfile,
  leastLengths,
  type ProfileField,
  profileFields,
} from '~/packages/core/phones/businessProfile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { useForm } from '~/shared/records/useForm'
import { AddressOrder } from '~/shared/people/AddressOrder'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { A2pStatusBadge } from './A2pStatusBadge'
import { BusinessAddresses } from './BusinessAddresses'
import { saveTelecomKyc, useA2pStatus, useBusinessProfile } from './businessProfileData'
import { businessTypes, fieldNames, industries } from './profileChoices'

/** What carriers ask of the company, and whether it may send texts to the United States. */
export function BusinessProfileTab() {
  const { t } = useTranslation('phone')
  const query = useBusinessProfile()
  return (
    <QueryView query={query} errorTitle={t('kycDialog.notLoaded', 'The business profile could not be loaded')}>
      {(profile) => (
        <div className="scroll-region">
          <div className="max-w-form px-4 py-6 md:px-6">
            <ProfileForm saved={profile ?? {}} />
            <BusinessAddresses profile={profile ?? {}} />
          </div>
        </div>
      )}
    </QueryView>
  )
}

/**
 * The form works with strings throughout; absent values are '' here and become null again on
 * saving.
 */
type Texts = Record<ProfileField, string>

/**
 * Goes through profileFields, so other properties of the saved profile stay out of the form. The
 * cast is needed because Object.fromEntries loses the names of the keys.
 */
const textsOf = (saved: Partial<BusinessProfile>) =>
  Object.fromEntries(profileFields.map((name) => [name, saved[name] ?? ''])) as Texts

/**
 * Reads saved just once, when it is mounted, to set the baseline. A later refetch doesn't move
 * that baseline, so the comparison still runs against what this user started from.
 */
function ProfileForm({ saved }: { saved: Partial<BusinessProfile> }) {
  const { t, i18n } = useTranslation('phone')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: registration } = useA2pStatus()
  // The default object lets telephony be read before the query has data. It is then undefined, and
  // the notice about missing settings stays hidden.
  const { data: { telephony } = {} } = useQuery(telephonyQuery(workspaceId))
  /** Only what differs from this is saved: a colleague may have filled in the rest meanwhile. */
  const [start, setStart] = useState(() => textsOf(saved))
  const form = useForm(start)
  // Both sides are trimmed, so 'Acme ' against 'Acme' is no change and doesn't bring up the save
  // bar.
  const changed = profileFields.filter((name) => form.values[name].trim() !== start[name].trim())
  const isChanged = changed.length > 0

  const save = useMutation({
    // Sends the changed fields alone, with an emptied one as null: clearing the website gives {
    // website: null }. With nothing changed no request is made, yet the mutation still succeeds,
    // which registerAll relies on.
    mutationFn: async (sent: Texts) => {
      const changes = Object.fromEntries(changed.map((name) => [name, sent[name].trim() || null]))
      if (isChanged) await saveTelecomKyc(workspaceId, changes)
    },
    onSuccess: (_, sent) => {
      // The baseline becomes what was sent, not what the form holds now. Text typed while the save
      // was running therefore still counts as changed.
      setStart(sent)
      // Returning the promise keeps the save pending until the refetch is over.
      return queryClient.invalidateQueries({ queryKey: ['telecom-kyc'] })
    },
    meta: { failureTitle: t('kycDialog.saveFailedTitle', 'Could not save business profile') },
  })
  const register = useMutation({
    mutationFn: () => callFunction('telecom-register-a2p', { workspaceId }),
    // A reply without ok is still a successful request: it names the fields that are lacking, and
    // these are shown in an error toast. onSuccess therefore has to handle both outcomes.
    onSuccess: async ({ ok, missingFields = [] }) => {
      // Done before looking at ok, so the badge and the problem text are refreshed after either
      // answer.
      await queryClient.invalidateQueries({ queryKey: ['a2p-status'] })
      if (ok)
        return showToast({
          title: t('kycDialog.registrationSubmittedTitle', 'US texting registration submitted'),
          text: t(
            'kycDialog.registrationSubmittedDesc',
            'Carrier review is asynchronous — brand approval is usually minutes, campaign review can take 1–2 weeks. Check back here for status.',
          ),
        })
      // Turns field names into the labels that the form shows, so the user can find them.
      const fields = missingFields.map((name) => t(fieldNames[name].key, fieldNames[name].english)).join(comma())
      return showToast({
        kind: 'error',
        title: t('kycDialog.stillIncompleteTitle', 'Registration still needs details'),
        text: t('kycDialog.stillIncompleteDesc', 'Missing: {{fields}}', { fields }),
      })
    },
    meta: { failureTitle: t('kycDialog.registrationFailedTitle', 'Registration failed') },
  })
  const fill = useMutation({
    mutationFn: () => callFunction('extract-workspace-profile', { workspaceId, source: 'workspace' }, 'profile'),
    // What stands there already is left as it is.
    onSuccess: (known) =>
      form.change((before) => {
        // Judged from the values at the moment the answer arrives, so text typed during the wait
        // is kept. A field with only spaces counts as empty; one that the answer doesn't know
        // becomes ''.
        const empty = profileFields.filter((name) => !before[name].trim())
        return Object.fromEntries(empty.map((name) => [name, known[name] ?? '']))
      }),
    meta: { failureTitle: t('kycDialog.notFilled', 'Nothing could be filled in') },
  })
  const registerAll = async () => {
    // mutateAsync is needed to wait for the outcome, and it rejects on failure. Both outcomes are
    // turned into a boolean, so a failed save ends here and nothing is registered from old
    // details.
    const isSaved = await save.mutateAsync(form.values).then(
      () => true,
      () => false,
    )
    // The catch only keeps the rejection from going unhandled; the mutation still records its
    // error.
    if (isSaved) await register.mutateAsync().catch(() => undefined)
  }

  // Joins the form's binding with the translated label and, where a least length is set, a hint.
  // It is spread first in the fields below, so a prop written after it wins: the country's
  // onChange replaces the bound one to turn a cleared choice from null into ''.
  const field = (name: ProfileField) => ({
    ...form.field(name),
    label: t(fieldNames[name].key, fieldNames[name].english),
    help: leastLengths[name]
      ? t('kycDialog.leastLength', 'At least {{least}} characters', { least: leastLengths[name] })
      : undefined,
  })
  const status = registration?.a2p_status
  // A rejected, failed or absent status leaves registration open. Pending and approved hide both
  // the button and the problem text.
  const isOpen = status !== 'pending' && status !== 'approved'
  return (
    <form
      onSubmit={(event) => {
        // Keeps the browser from submitting the form and reloading the page.
        event.preventDefault()
        // The values travel as the mutation's variable, which is how onSuccess knows exactly what
        // was sent.
        save.mutate(form.values)
      }}
    >
      <div className="flex flex-wrap items-center gap-3">
        <span className="text-sm font-medium">{t('kycDialog.usTexts', 'SMS to the United States')}</span>
        <A2pStatusBadge status={status} />
        <span className="ms-auto flex flex-wrap gap-2">
          <Button loading={fill.isPending} onClick={() => fill.mutate()}>
            {t('kycDialog.fill', 'Fill in what is known')}
          </Button>
          {isOpen && (
            <Button variant="primary" loading={save.isPending || register.isPending} onClick={registerAll}>
              {t('kycDialog.register', 'Register')}
            </Button>
          )}
        </span>
      </div>
      {telephony && telephony !== 'provider' && (
        <div className="mt-3">
          <p className="text-sm">
            {t('kycDialog.notYet', 'Companies cannot be registered yet. What you fill in is kept.')}
          </p>
          <MissingSettings settings={[...telephonySettings, 'TWILIO_BUSINESS_PROFILE']} />
        </div>
      )}
      {registration?.problem && isOpen && <p className="mt-3 text-sm text-red-text">{registration.problem}</p>}
      <div className="mt-6">
        <FormSection title={t('kycDialog.company', 'Company')}>
          <TextField {...field('legal_name')} />
          <TextField {...field('registration_number')} />
          <Select
            {...field('business_type')}
            options={businessTypes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          />
          <Select
            {...field('industry')}
            options={industries.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          />
          <TextField {...field('website')} inputMode="url" />
        </FormSection>
        <FormSection title={t('kycDialog.address', 'Address')}>
          <AddressOrder
            country={form.values.country}
            street={<TextField {...field('street')} />}
            postcode={<TextField {...field('postal_code')} />}
            city={<TextField {...field('city')} />}
            state={<TextField {...field('region')} />}
          />
          <Combobox
            {...field('country')}
            onChange={(country) => form.change({ country: country ?? '' })}
            options={countryOptions(i18n.language)}
          />
        </FormSection>
        <FormSection
          title={t('kycDialog.person', 'Who speaks for the company')}
          text={t('kycDialog.personText', 'Carriers may write to them')}
        >
          <TextField {...field('contact_first_name')} />
          <TextField {...field('contact_last_name')} />
          <TextField {...field('contact_title')} />
          <TextField {...field('contact_email')} type="email" />
          <PhoneField {...field('contact_phone')} countryCode={form.values.country} />
        </FormSection>
        <FormSection title={t('kycDialog.texts', 'Your SMS')} columns={1}>
          <Textarea {...field('use_description')} />
          <Textarea {...field('message_sample')} />
          <Textarea {...field('second_message_sample')} />
          <Textarea {...field('consent_description')} />
        </FormSection>
      </div>
      <SaveBar isChanged={isChanged} onDiscard={() => form.change(start)} loading={save.isPending} />
    </form>
  )
}
