/*
 * Shows a dialog that collects a business address for numbers in one country and registers it
 * through a backend function. The form starts from the business profile, so known details needn't
 * be typed again. Pressing the action validates first and sends only if that passes; success
 * refreshes the address queries and then closes the dialog. After a failure the dialog stays open
 * with what was typed.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { needsPostcode } from '~/packages/core/people/addressLines'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { AddressOrder } from '~/shared/people/AddressOrder'
import { useForm } from '~/shared/records/useForm'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'

/**
 * The profile may be partial or empty; fields it lacks start blank. kind preselects the sort of
 * number and falls back to local.
 */
type Props = { profile: Partial<BusinessProfile>; kind?: string; onClose: () => void }

/** Gives a country the business address that it asks for. */
export function AddressDialog({ profile, kind = 'local', onClose }: Props) {
  const { t, i18n } = useTranslation('phone')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const missing = t('addresses.missing', 'Fill this in')
  // The second function returns a message for a field that lacks something and false for one that
  // is in order. Text is trimmed before the test, so a name of spaces counts as missing. The
  // postcode is demanded only where needsPostcode says so for the chosen country, the same test
  // that marks the field as required below. The region is never demanded.
  const { values, field, check } = useForm(
    {
      countryCode: profile.country ?? null,
      numberType: kind,
      businessName: profile.legal_name ?? '',
      streetAddress: profile.street ?? '',
      postalCode: profile.postal_code ?? '',
      city: profile.city ?? '',
      region: profile.region ?? '',
    },
    ({ countryCode, businessName, streetAddress, postalCode, city }) => ({
      countryCode: !countryCode && missing,
      businessName: !businessName.trim() && missing,
      streetAddress: !streetAddress.trim() && missing,
      postalCode: needsPostcode(countryCode) && !postalCode.trim() && missing,
      city: !city.trim() && missing,
    }),
  )
  const send = useMutation({
    // The form's values are sent under their own names, so renaming a form field also changes what
    // the backend function receives.
    mutationFn: () => callFunction('twilio-create-address', { workspaceId, ...values }),
    onSuccess: async () => {
      // Awaited before closing, so the button keeps its spinner until the address queries in use
      // have been refetched and the list behind the dialog can show the new entry.
      await queryClient.invalidateQueries({ queryKey: ['business-addresses'] })
      onClose()
    },
    meta: { failureTitle: t('addresses.failed', 'The address could not be registered') },
  })
  return (
    <Dialog
      title={t('addresses.add', 'Add address')}
      onClose={onClose}
      action={{
        label: t('addresses.add', 'Add address'),
        // check comes first and stops the sending when it returns a falsy value.
        onClick: () => check() && send.mutate(),
        loading: send.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Combobox
          {...field('countryCode')}
          required
          label={t('addresses.country', 'Country of the numbers')}
          options={countryOptions(i18n.language)}
        />
        <SegmentedRadioGroup
          {...field('numberType')}
          isWide
          label={t('calls:numbers.kind', 'Kind')}
          options={[
            { value: 'local', label: t('calls:numbers.local', 'Local') },
            { value: 'mobile', label: t('calls:numbers.mobile', 'Mobile') },
            { value: 'tollfree', label: t('calls:numbers.tollfree', 'Toll-free') },
          ]}
        />
        <TextField {...field('businessName')} required label={t('kycDialog.legalName', 'Legal name')} />
        <AddressOrder
          country={values.countryCode}
          street={<TextField {...field('streetAddress')} required label={t('kycDialog.street', 'Street')} />}
          postcode={
            <TextField
              {...field('postalCode')}
              required={needsPostcode(values.countryCode)}
              label={t('kycDialog.postalCode', 'Postcode')}
            />
          }
          city={<TextField {...field('city')} required label={t('kycDialog.city', 'City')} />}
          state={<TextField {...field('region')} label={t('kycDialog.region', 'State or region')} />}
        />
      </div>
    </Dialog>
  )
}
