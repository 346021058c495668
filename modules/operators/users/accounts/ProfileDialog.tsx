/*
 * Lets an operator edit the profile of another person. The form is built from the field table in
 * `accounts`: each name there becomes a string in the form and a control on the screen. Saving
 * sends only the fields that differ from the first values; success closes the dialog, and a
 * failure leaves it open with the input in place.
 */
import { languageName } from '~/packages/core/languages/languageName'
import { availableLanguages } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PhoneField } from '~/shared/people/PhoneField'
import { TimeZoneField } from '~/shared/people/TimeZoneField'
import { changesOf } from '~/shared/records/changesOf'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Combobox } from '~/shared/ui/Combobox'
import { currenciesWith } from '~/shared/ui/currencies'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { profileFieldNames, profileFields, type ProfileField } from './accounts'
import type { Account } from './accountsData'
import { useAccountActions } from './useAccountActions'

type Props = { account: Account; onClose: () => void }
/**
 * The form knows only strings, so a field that is null in the account stands here as an empty one.
 */
type Profile = Record<ProfileField, string>

/**
 * These get a text area; the other plain fields get a single line.
 */
const longFields: ProfileField[] = ['bio', 'signature']

/** Corrects the profile of somebody else, by the fields with which they fill it themselves. */
export function ProfileDialog({ account, onClose }: Props) {
  const { t, i18n } = useTranslation('admin')
  const { saveProfile } = useAccountActions()
  // The currency is put in capitals already in the first values. A stored "eur" thus finds the
  // option "EUR" and doesn't count as a change by itself.
  const form = useForm(() => {
    const profile = Object.fromEntries(profileFieldNames.map((field) => [field, account[field] ?? ''])) as Profile
    return { ...profile, preferred_currency: profile.preferred_currency.toUpperCase() }
  })
  const save = () => {
    const profile = writtenValues(changesOf(form.values, form.first))
    void saveProfile.mutateAsync({ user: account, profile }).then(onClose, () => {})
  }
  const currencyNames = new Intl.DisplayNames([i18n.language], { type: 'currency' })
  // `Intl.DisplayNames.of` throws on a malformed currency code, which would take the whole dialog
  // down. So a stored value joins the options only if it is three capital letters: "CHF" does,
  // while "EURO" or an empty value doesn't.
  const chosen = form.values.preferred_currency
  const options = {
    locale: ['en', ...availableLanguages()].map((value) => ({ value, label: languageName(value) })),
    preferred_currency: currenciesWith(...(/^[A-Z]{3}$/.test(chosen) ? [chosen] : [])).map((value) => ({
      value,
      label: `${value} · ${currencyNames.of(value)}`,
    })),
  }
  const control = (name: ProfileField) => {
    const look = { label: t(profileFields[name].key, profileFields[name].english) }
    const { value, onChange } = form.field(name)
    // Pickers report a cleared choice as null, which becomes an empty string for the form. The
    // time zone field needs the way back as well, hence its `value || null`.
    const choose = (option: string | null) => onChange(option ?? '')
    if (name === 'timezone') {
      return <TimeZoneField key={name} {...look} isOptional value={value || null} onChange={choose} />
    }
    if (name === 'locale' || name === 'preferred_currency') {
      return <Combobox key={name} {...look} options={options[name]} value={value} onChange={choose} />
    }
    if (name === 'phone') return <PhoneField key={name} {...look} value={value} onChange={onChange} />
    const Field = longFields.includes(name) ? Textarea : TextField
    return <Field key={name} {...look} {...form.field(name)} />
  }
  return (
    <Dialog
      title={t('profile.edit', 'Edit profile')}
      onClose={onClose}
      action={{ label: t('profile.save', 'Save profile'), onClick: save, loading: saveProfile.isPending }}
    >
      <div className="grid gap-4 sm:grid-cols-2">{profileFieldNames.map(control)}</div>
    </Dialog>
  )
}
