/*
 * Shows a form for a phone number, an email address and a preferred way of contact, and stores the
 * answers with the user and the country as a row in `phone_region_interest`. Once the row is
 * stored, a toast confirms it and the dialog closes through `onClose`. After a failure it stays
 * open with what was typed.
 */
import { useMutation } from '@tanstack/react-query'
import { normalizePhoneNumber, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { Country } from './numberPurchase'

/** Somebody wants to hear when there are numbers in a country. */
export function InterestDialog({ country, onClose }: { country: Country; onClose: () => void }) {
  const { t } = useTranslation('phone')
  const userId = useUserId()
  // Only the phone is checked: at least five digits must remain once everything else is removed.
  // "+44 12" leaves 4412, four digits, and gets the message; "+44 123" leaves 44123 and passes.
  const form = useForm({ phone: '', email: '', method: 'text' }, ({ phone }) => ({
    phone: !/\d{5}/.test(phone.replace(/\D/g, '')) && t('addresses.missing', 'Fill this in'),
  }))
  const { phone, email, method } = form.values
  const register = useMutation({
    // Spaces around the email are cut, and a blank one is stored as null. `throwOnError` makes a
    // database error reject, so the confirmation below is not shown for a row that was refused.
    mutationFn: async () =>
      backendClient
        .from('phone_region_interest')
        .insert({
          user_id: userId,
          country_code: country.code,
          country_name: country.name,
          contact_phone: normalizePhoneNumber(phone, phoneCountry(country.code)?.prefix ?? ''),
          contact_email: email.trim() || null,
          preferred_contact_method: method,
        })
        .throwOnError(),
    onSuccess: () => {
      showToast({
        title: t('addPhone.interestRegistered', 'Interest registered!'),
        text: t('addPhone.interestRegisteredDesc', 'We’ll notify you when Zorvex launches in {{country}}', {
          country: country.name,
        }),
      })
      // In the wizard this clears the wanted country, which takes this dialog away and brings back
      // the one it had replaced.
      onClose()
    },
    meta: { failureTitle: t('addPhone.submitInterestFailed', 'Failed to submit interest') },
  })
  return (
    <Dialog
      title={t('addPhone.interestTitle', 'Numbers in {{country}}', { country: country.name })}
      onClose={onClose}
      action={{
        label: t('addPhone.register', 'Tell me'),
        // `check` gives a false value for an invalid form, which keeps `mutate` from running.
        onClick: () => form.check() && register.mutate(),
        loading: register.isPending,
      }}
    >
      <div className="grid gap-4">
        <PhoneField
          {...form.field('phone')}
          countryCode={country.code}
          required
          label={t('kycDialog.phone', 'Phone')}
        />
        <TextField {...form.field('email')} type="email" label={t('kycDialog.email', 'Email')} />
        <SegmentedRadioGroup
          {...form.field('method')}
          isWide
          label={t('addPhone.method', 'How we reach you')}
          options={[
            { value: 'text', label: t('addPhone.byText', 'SMS') },
            { value: 'call', label: t('addPhone.byCall', 'Call') },
            { value: 'email', label: t('kycDialog.email', 'Email') },
          ]}
        />
      </div>
    </Dialog>
  )
}
