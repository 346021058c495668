import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { PasswordField } from '~/shared/ui/PasswordField'
import { PasswordStrengthBar } from '~/modules/legal/vault/parts/PasswordStrengthBar'
import { measurePasswordStrength } from '~/modules/legal/vault/tools/measurePasswordStrength'

/** A new passphrase, typed twice: nobody could tell the person what they have mistyped. */
export function usePassphraseForm() {
  const { t } = useTranslation('passwords')
  return useForm({ passphrase: '', repeated: '' }, ({ passphrase, repeated }) => ({
    passphrase:
      measurePasswordStrength(passphrase).score < 2 &&
      t('passphrase.weak', 'This is too easy to guess. Use four or more words that don’t belong together'),
    repeated: repeated !== passphrase && t('passphrase.different', 'This is not the same passphrase'),
  }))
}

export function PassphraseFields({ form }: { form: ReturnType<typeof usePassphraseForm> }) {
  const { t } = useTranslation('passwords')
  return (
    <>
      <div className="grid gap-2">
        <PasswordField
          {...form.field('passphrase')}
          autoComplete="new-password"
          label={t('passphrase.new', 'New passphrase')}
          help={t('passphrase.another', 'Choose one that differs from the password of your account')}
        />
        <PasswordStrengthBar password={form.values.passphrase} />
      </div>
      <PasswordField
        {...form.field('repeated')}
        autoComplete="new-password"
        label={t('passphrase.repeat', 'The same passphrase again')}
      />
    </>
  )
}
