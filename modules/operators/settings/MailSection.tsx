/*
 * Lets an operator choose who sends mass mail and edit the postal address printed below it. Both
 * are entries in the same settings store, but they are read and saved separately. The sender is
 * saved as soon as it is chosen, whereas the address waits for its button. The address form is
 * mounted once its setting has loaded, so it can take its first values straight from there.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { mailSenderModeOf, saveCompanyDetails, saveMailSenderMode, settingQuery } from './settingsData'

/** Who sends mail of the platform to many, and which address stands below it. */
export function MailSection() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Without a stored value this holds null, which mailSenderModeOf turns into the first option, as
  // it does with anything other than "legacy".
  const mode = useQuery(settingQuery('mail_sender_mode'))
  const save = useMutation({
    mutationFn: saveMailSenderMode,
    meta: { failureTitle: t('mailSender.failed', 'The sender could not be changed') },
    // Returning the promise keeps the choice pending until the stored value has been read again,
    // so the radio buttons do not jump back in between.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['platform-setting', 'mail_sender_mode'] }),
  })
  return (
    <FormSection columns={1} title={t('mailSender.title', 'Campaign emails from the platform')}>
      <RadioGroup
        hideLabel
        label={t('mailSender.sender', 'Sender')}
        options={[
          {
            value: 'velmora',
            label: t('mailSender.platform', 'The email platform'),
            note: t(
              'mailSender.platformText',
              'Used once its address and key are set. Until then, our own queue sends',
            ),
          },
          { value: 'legacy', label: t('mailSender.own', 'Our own queue') },
        ]}
        value={save.isPending ? save.variables : mailSenderModeOf(mode.data ?? undefined)}
        disabled={!mode.isSuccess || save.isPending}
        onChange={(next) => save.mutate(next)}
      />
      <QueryView query={useQuery(settingQuery('company_details'))} size="panel">
        {(details) => <PostalAddress details={jsonObject(details ?? undefined)} />}
      </QueryView>
    </FormSection>
  )
}

/**
 * The single list of address fields: its keys are the names in the stored object, its values the
 * labels, and its order that of the form. A new field needs just a line here.
 */
const parts = {
  legal_name: text('admin:mailSender.company', 'Company'),
  address_line1: text('admin:mailSender.street', 'Street'),
  postal_code: text('admin:mailSender.postalCode', 'Postal code'),
  city: text('admin:mailSender.city', 'City'),
  country: text('admin:mailSender.country', 'Country'),
} satisfies Record<string, Text>
/**
 * Object.keys is typed as plain strings, so the cast restores the exact names that the lookups
 * below need.
 */
const names = Object.keys(parts) as (keyof typeof parts)[]

/** The law asks for it below each mail. */
function PostalAddress({ details }: { details: JsonObject }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Builds one text value for each name, so the form has a value for every field even when nothing
  // is stored yet.
  const form = useForm(
    () =>
      Object.fromEntries(names.map((name) => [name, jsonText(details[name])])) as Record<keyof typeof parts, string>,
  )
  const save = useMutation({
    // The stored value is replaced as a whole and not merged, so a detail that should survive
    // saving has to be among the fields above.
    mutationFn: () => saveCompanyDetails(writtenValues(form.values)),
    meta: { failureTitle: t('mailSender.addressFailed', 'The address could not be saved') },
    // Runs after success alone, so after a failure nothing is read again and the typed address
    // stays. The button keeps loading until the refetch ends.
    onSuccess: () => {
      showToast({ title: t('mailSender.addressSaved', 'Address saved') })
      return queryClient.invalidateQueries({ queryKey: ['platform-setting', 'company_details'] })
    },
  })
  return (
    <div className="mt-2 grid gap-4 sm:grid-cols-2">
      {names.map((name) => (
        <TextField key={name} label={t(parts[name].key, parts[name].english)} {...form.field(name)} />
      ))}
      <div className="self-end">
        <Button loading={save.isPending} onClick={() => save.mutate()}>
          {t('mailSender.saveAddress', 'Save address')}
        </Button>
      </div>
    </div>
  )
}
