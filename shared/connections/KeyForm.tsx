import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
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
  const [values, setValues] = useState<Record<string, string>>({})
  const [isTried, setTried] = useState(false)
  const { error } = connect
  const isRefused = error instanceof ConnectionRefusal && error.code === 'key_refused'
  const refusal = isRefused
    ? t('integrations.unknownKey', '{{service}} does not know this key. Copy it again from your {{service}} account.', {
        service: title,
      })
    : error?.message
  const problemOf = (name: string, index: number) => {
    if (isTried && !values[name]?.trim())
      return t('integrations.keyMissing', 'Paste the key from your {{service}} account', { service: title })
    return index === 0 ? refusal : undefined
  }
  const send = () => {
    setTried(true)
    if (fields.every(({ name }) => values[name]?.trim())) connect.mutate(values, { onSuccess: onDone })
  }
  return (
    <form ref={place} action={send} className="mt-3 grid gap-3">
      {fields.map(({ name, label, isPlain }, index) => (
        <TextField
          key={name}
          label={label}
          type={isPlain ? 'text' : 'password'}
          autoComplete="off"
          value={values[name] ?? ''}
          problem={problemOf(name, index)}
          onChange={(value) => {
            if (error) connect.reset()
            setValues((before) => ({ ...before, [name]: value }))
          }}
        />
      ))}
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
