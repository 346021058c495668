import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { ConnectionRefusal, type OfferedService } from './connectionsData'
import type { useConnection } from './useConnection'

type Props = { service: OfferedService; connect: ReturnType<typeof useConnection>['connect']; onDone: () => void }

/** Takes the key that an administrator copied from the service. What the service refuses is said at the field. */
export function KeyForm({ service: { title, key_fields: fields }, connect, onDone }: Props) {
  const { t } = useTranslation('ui-settings')
  const place = useFocusInPlace<HTMLFormElement>()
  const { values, field, check } = useForm<Record<string, string>>(
    () => Object.fromEntries(fields.map(({ name }) => [name, ''])),
    (typed) =>
      Object.fromEntries(
        fields.map(({ name }) => [
          name,
          !typed[name]?.trim() &&
            t('integrations.keyMissing', 'Paste the key from your {{service}} account', { service: title }),
        ]),
      ),
  )
  const { error } = connect
  const isRefused = error instanceof ConnectionRefusal && error.code === 'key_refused'
  const refusal = isRefused
    ? t('integrations.unknownKey', '{{service}} does not know this key. Copy it again from your {{service}} account.', {
        service: title,
      })
    : error?.message
  const send = () => {
    if (check()) connect.mutate(values, { onSuccess: onDone })
  }
  return (
    <form ref={place} action={send} className="mt-3 grid gap-3">
      {fields.map(({ name, label, isPlain }, index) => {
        const control = field(name)
        return (
          <TextField
            key={name}
            {...control}
            value={values[name] ?? ''}
            label={label}
            type={isPlain ? 'text' : 'password'}
            problem={control.problem ?? (index === 0 ? refusal : undefined)}
            onChange={(value) => {
              if (error) connect.reset()
              control.onChange(value)
            }}
          />
        )
      })}
      <div className="flex gap-2">
        <Button type="submit" variant="primary" loading={connect.isPending}>
          {t('integrations.connect', 'Connect')}
        </Button>
        <Button variant="ghost" onClick={onDone}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </div>
    </form>
  )
}
