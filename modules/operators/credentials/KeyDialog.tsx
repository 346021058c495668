import { useTranslation } from '~/packages/core/languages/useTranslation'
import { settings } from '~/packages/core/settings/settings'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { PasswordField } from '~/shared/ui/PasswordField'
import { TextField } from '~/shared/ui/TextField'
import { useCredentialActions } from './useCredentialActions'

type Props = {
  /** The key that gets a value; without it a new one is added. */
  name?: string
  /** It has one already. */
  isSet?: boolean
  /** No secret, such as an address. */
  isPlain?: boolean
  onClose: () => void
}

/** Takes a key in. It is sealed at once, and nobody sees it again. */
export function KeyDialog({ name, isSet = false, isPlain = false, onClose }: Props) {
  const { t } = useTranslation('admin')
  const { save } = useCredentialActions()
  const form = useForm({ key: name ?? '', value: '', description: '' }, ({ key, value }) => ({
    key: !key.trim() && t('credentials.nameless', 'Enter the name of the setting'),
    value: !value.trim() && t('credentials.valueless', 'Enter the key'),
  }))
  const { key, value, description } = form.values
  const store = () => {
    if (!form.check()) return
    void save.mutateAsync({ key, value, description: description.trim() || undefined }).then(onClose, () => {})
  }
  const placeholder = settings.find((setting) => setting.name === name)?.example
  const title = isSet
    ? t('credentials.replaceIt', 'Replace {{name}}', { name })
    : t('credentials.setIt', 'Set {{name}}', { name })
  return (
    <Dialog
      size="sm"
      title={name ? title : t('credentials.add', 'Add key')}
      text={
        isPlain
          ? t('credentials.plainText', 'All servers use it within a minute.')
          : t('credentials.sealed', 'All servers use it within a minute. Nobody can read it again.')
      }
      onClose={onClose}
      action={{ label: t('credentials.save', 'Save key'), onClick: store, loading: save.isPending }}
    >
      <div className="grid gap-4">
        {!name && (
          <>
            <TextField
              label={t('credentials.name', 'Name of the setting')}
              placeholder="PEXELS_KEY"
              {...form.field('key')}
            />
            <TextField label={t('roles.description', 'Description')} {...form.field('description')} />
          </>
        )}
        {isPlain ? (
          <TextField label={t('credentials.plainValue', 'Value')} placeholder={placeholder} {...form.field('value')} />
        ) : (
          <PasswordField
            label={t('credentials.value', 'Key')}
            placeholder={placeholder}
            {...form.field('value')}
            autoComplete="new-password"
          />
        )}
      </div>
    </Dialog>
  )
}
