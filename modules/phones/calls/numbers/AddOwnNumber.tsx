/*
 * Shows a dialog in which somebody enters a country and a phone number that the workspace already
 * has, and registers it through the database function `add_own_number`. The form checks both
 * fields, the mutation sends the number in normalized form, and the id that comes back goes to
 * `onAdded`. If the country is among the coming-soon regions, the number field and the add action
 * give way to a button that reports the country through `onMissing`.
 */
import { useMutation } from '@tanstack/react-query'
import { useTelecomRegions } from '~/packages/core/phones/useTelecomRegions'
import { normalizePhoneNumber, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneAsTyped, isLocalLength } from '~/packages/core/phones/formatPhone'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import type { Country } from './numberPurchase'

type Props = {
  onAdded: (numberId: string) => Promise<unknown>
  onMissing: (country: Country) => void
  onBack: () => void
  onClose: () => void
}

/** A number that the workspace has elsewhere. It is proven to be its own afterwards. */
export function AddOwnNumber({ onAdded, onMissing, onBack, onClose }: Props) {
  const { t, i18n } = useTranslation('phone')
  const workspaceId = useWorkspaceId()
  const home = countryOfWorkspace(useCurrentWorkspace().currentWorkspace)
  const { comingSoonRegions, enabledRegions } = useTelecomRegions()
  const countries = countryOptions(i18n.language)
  // The country starts as that of the workspace, or else that of the browser; `|| null` turns an
  // empty result into no choice. A check gives `false` when its field is fine and the message to
  // show when it is not.
  const form = useForm({ country: (home ?? browserCountry()) || null, number: '' }, ({ country, number }) => ({
    country: !country && t('addresses.missing', 'Fill this in'),
    number:
      !isLocalLength(country ?? '', number) &&
      t('addPhone.invalidNumber', 'Please enter a valid {{country}} phone number', {
        country: countries.find(({ value }) => value === country)?.label ?? '',
      }),
  }))
  const { country, number } = form.values
  // Both lookups go by country code. `soon` decides which form the dialog takes, while `region`
  // only supplies the example and the hint of the number field.
  const soon = comingSoonRegions.find(({ country_code }) => country_code === country)
  const region = enabledRegions.find(({ country_code }) => country_code === country)
  const add = useMutation({
    mutationFn: async () => {
      // `throwOnError` turns a database error into a rejected promise. Without it the call would
      // resolve with an error field, and the mutation would pass for a success without an id.
      const { data } = await backendClient
        .rpc('add_own_number', {
          p_workspace_id: workspaceId,
          p_phone_number: normalizePhoneNumber(number, phoneCountry(country ?? '')?.prefix ?? ''),
          p_country_code: country ?? '',
        })
        .throwOnError()
      return data
    },
    // Returning the promise keeps `isPending` true until `onAdded` is done, so the button goes on
    // loading while the wizard refreshes its lists.
    onSuccess: (id) => onAdded(id),
    meta: { failureTitle: t('addPhone.addFailed', 'Failed to add number') },
  })
  return (
    <Dialog
      title={t('calls:numbers.add', 'Add number')}
      onClose={onClose}
      action={
        soon
          ? undefined
          : {
              label: t('addPhone.add', 'Add and confirm'),
              // The check has to come first, as the mutation itself would send an empty string for
              // a missing country.
              onClick: () => form.check() && add.mutate(),
              loading: add.isPending,
            }
      }
      footer={
        <Button variant="ghost" onClick={onBack}>
          {t('common:back', 'Back')}
        </Button>
      }
    >
      <div className="grid gap-4">
        <Combobox {...form.field('country')} label={t('calls:numbers.country', 'Country')} options={countries} />
        {soon ? (
          <div className="grid justify-items-start gap-3 text-sm">
            <p className="text-muted-foreground">
              {t('addPhone.notYet', 'Numbers in {{country}} can’t be connected yet', {
                country: soon.country_name ?? soon.country_code,
              })}
            </p>
            <Button
              onClick={() => onMissing({ code: soon.country_code, name: soon.country_name ?? soon.country_code })}
            >
              {t('calls:numbers.tellMe', 'Tell me when there are some')}
            </Button>
          </div>
        ) : (
          <TextField
            {...form.field('number')}
            type="tel"
            label={t('addPhone.number', 'Number')}
            placeholder={region?.phone_format_example ?? undefined}
            help={region?.phone_format_hint ?? undefined}
            value={formatPhoneAsTyped(number, country ?? '')}
          />
        )}
      </div>
    </Dialog>
  )
}
