/*
 * Creates or edits one telecom region, and optionally hands over the keys of an account that
 * belongs to that country. The form holds both, but a save parts them: the ordinary fields go into
 * the region's row, account and token to a backend function. The row is written first, the keys
 * after it. The region prop decides the mode throughout: with it the row is changed and the
 * country code is locked, without it a new row is made under an id that the dialog generates
 * itself.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { TelecomRegion } from '~/packages/core/phones/useTelecomRegions'
import { normalizePhoneNumber, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { PhoneField } from '~/shared/people/PhoneField'
import { changeRow } from '~/shared/records/changeRow'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { PasswordField } from '~/shared/ui/PasswordField'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** The flag of a country, from the letters of its code. */
const flagOf = (code: string) =>
  /^[A-Z]{2}$/.test(code) ? String.fromCodePoint(...Array.from(code, (sign) => 127_397 + sign.charCodeAt(0))) : null

/** A country with its sender, and an account of its own where it has one. Empty keys stay as they are. */
export function RegionDialog({ region, onClose }: { region?: TelecomRegion; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Known before, so that a second try makes no second one.
  const [id] = useState(() => region?.id ?? crypto.randomUUID())
  // One text for both required fields, as it names the two together.
  const missing = t('telecomManager.toasts.missingText', 'Please fill in country code and name')
  // The first function gives the starting values, with null turned into empty text and both kinds
  // of number allowed for a new country. The second gives a message for each faulty field and
  // false for a good one. The code may be typed in small letters or with spaces around it, since
  // saving trims and capitalises it: ' no ' passes and is stored as NO.
  const form = useForm(
    () => ({
      country_code: region?.country_code ?? '',
      country_name: region?.country_name ?? '',
      phone_prefix: region?.phone_prefix ?? '',
      default_sender_number: region?.default_sender_number ?? '',
      phone_format_example: region?.phone_format_example ?? '',
      phone_format_hint: region?.phone_format_hint ?? '',
      supports_mobile: region?.supports_mobile ?? true,
      supports_landline: region?.supports_landline ?? true,
      account: '',
      token: '',
    }),
    ({ country_code, country_name }) => ({
      country_code: !/^[a-z]{2}$/i.test(country_code.trim()) && missing,
      country_name: !country_name.trim() && missing,
    }),
  )
  const save = useMutation({
    mutationFn: async () => {
      // Takes the keys out of the values, so that they cannot end up in the region's row with the
      // other fields.
      const { account, token, ...fields } = form.values
      // Capitals are needed before flagOf sees the code, because it answers null for anything but
      // two letters from A to Z. For NO it adds 127397 to 78 and 79, which gives the two regional
      // letters that together show as the flag.
      const country_code = fields.country_code.trim().toUpperCase()
      const sender = fields.default_sender_number.trim()
      // The order matters: the entries after the spread replace what the form holds under the same
      // name. An emptied sender is written as null, which removes it. A filled one is normalised
      // with the prefix that belongs to the country code, not with the prefix typed in the form.
      const row = {
        ...writtenValues(fields),
        default_sender_number: sender ? normalizePhoneNumber(sender, phoneCountry(country_code)?.prefix ?? '') : null,
        country_code,
        country_emoji: flagOf(country_code),
      }
      // A new region is upserted and not inserted, so a repeated save with the same id meets the
      // row of the first attempt and overwrites it.
      if (region) await changeRow('platform_telecom_regions', id, row)
      else
        await backendClient
          .from('platform_telecom_regions')
          .upsert({ id, ...row })
          .throwOnError()
      // Skipped when both fields are blank, so an ordinary edit does not touch the keys. It comes
      // after the row, and a failure here fails the whole save although the row is already stored.
      if (account.trim() || token.trim()) {
        await callFunction('keep-telecom-keys', { country: country_code, account, token })
      }
    },
    meta: { failureTitle: t('telecomManager.toasts.notSaved', 'Failed to save region') },
    onSuccess: () => {
      const country = form.values.country_name
      showToast(
        region
          ? {
              title: t('telecomManager.toasts.updated', 'Region updated'),
              text: t('telecomManager.toasts.updatedText', '{{country}} has been updated', { country }),
            }
          : {
              title: t('telecomManager.toasts.created', 'Region created'),
              text: t('telecomManager.toasts.createdText', '{{country}} has been added', { country }),
            },
      )
      // Reached on success alone; after a failure the dialog stays open with what was typed.
      onClose()
    },
    // Runs after a failure too, because the row may have been written before the call for the keys
    // failed.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['telecom'] }),
  })
  const store = () => form.check() && save.mutate()
  // Judged by the token alone, and used for both key fields. Without a stored token the account
  // field explains its purpose instead, and the token field has no help.
  const isSet = region?.twilio_auth_token_encrypted
    ? t('telecomManager.isSet', 'Set. Leave it empty to keep it')
    : undefined
  const whatFor = t(
    'telecomManager.accountHelp',
    'New numbers in this country are bought there. Existing numbers stay where they are',
  )
  return (
    <Dialog
      title={region?.country_name ?? t('telecomManager.add', 'Add country')}
      onClose={onClose}
      action={{ label: t('telecomManager.save', 'Save country'), onClick: store, loading: save.isPending }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          required
          label={t('telecomManager.code', 'Country code')}
          placeholder="NO"
          {...form.field('country_code')}
          disabled={region !== undefined}
        />
        <TextField required label={t('userManagement.name', 'Name')} {...form.field('country_name')} />
        <TextField label={t('telecomManager.prefix', 'Prefix')} placeholder="+47" {...form.field('phone_prefix')} />
        <PhoneField
          label={t('telecomManager.sender', 'SMS sender')}
          countryCode={form.values.country_code.toUpperCase()}
          {...form.field('default_sender_number')}
        />
        <TextField label={t('telecomManager.example', 'Example of a number')} {...form.field('phone_format_example')} />
        <TextField
          label={t('telecomManager.hint', 'Hint for people who enter a number')}
          {...form.field('phone_format_hint')}
        />
        <Checkbox label={t('telecomManager.mobile', 'Mobile numbers')} {...form.field('supports_mobile')} />
        <Checkbox label={t('telecomManager.landline', 'Landline numbers')} {...form.field('supports_landline')} />
        <PasswordField
          label={t('telecomManager.account', 'Account of this country')}
          help={isSet ?? whatFor}
          {...form.field('account')}
          autoComplete="new-password"
        />
        <PasswordField
          label={t('telecomManager.token', 'Its token')}
          help={isSet}
          {...form.field('token')}
          autoComplete="new-password"
        />
      </div>
    </Dialog>
  )
}
