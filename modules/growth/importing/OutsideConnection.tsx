import { CircleCheck } from 'lucide-react'
import { useState, type KeyboardEvent, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { ConnectionRefusal } from '~/shared/connections/connectionsData'
import { useConnection } from '~/shared/connections/useConnection'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { StepFooter } from './StepFooter'

type Props = { service: 'hubspot' | 'apollo'; onBack: () => void; children: ReactNode }

/** Asks for the key of a service before anything is read from there, or says who can give it. */
export function OutsideConnection({ service: id, onBack, children }: Props) {
  const { t } = useTranslation('crm')
  const { isAdmin } = useUserRole()
  const { state, service, connect, disconnect } = useConnection(id, 'workspace')
  const [key, setKey] = useState('')
  if (state === 'loading' || !service) return <Skeleton size="panel" />
  const { title, key_fields: fields } = service
  const [field] = fields
  const end = async () => {
    const question = {
      title: t('import.disconnectTitle', 'Disconnect {{service}}?', { service: title }),
      text: t('import.disconnectText', 'Nobody in the workspace can use it any longer. What was imported stays.'),
      action: t('import.disconnect', 'Disconnect'),
    }
    if (await askToConfirm(question)) disconnect.mutate()
  }
  if (state === 'connected') {
    return (
      <>
        <p className="-my-2 flex h-8 items-center gap-2 text-sm">
          <CircleCheck size={16} className="text-green-text" aria-hidden />
          <span className="flex-1">{t('import.connectedTo', 'Connected to {{service}}', { service: title })}</span>
          {isAdmin && (
            <Button size="sm" variant="ghost" loading={disconnect.isPending} onClick={() => end()}>
              <span className="text-red-text">{t('import.disconnect', 'Disconnect')}</span>
            </Button>
          )}
        </p>
        {children}
      </>
    )
  }
  if (!isAdmin || !field) {
    return (
      <>
        <p className="text-sm">
          {t('import.askAdmin', '{{service}} is not connected yet. An administrator can do that.', { service: title })}
        </p>
        <StepFooter>
          <Button onClick={onBack}>{t('common:back', 'Back')}</Button>
        </StepFooter>
      </>
    )
  }

  const { error } = connect
  const problem =
    error instanceof ConnectionRefusal && error.code === 'key_refused'
      ? t('import.unknownKey', '{{service}} does not know this key. Copy it again from there.', { service: title })
      : error?.message
  const send = () => {
    const typed = key.trim()
    if (typed && !connect.isPending) connect.mutate({ [field.name]: typed })
  }
  return (
    <>
      <p className="text-sm text-muted-foreground">
        <MarkedText
          text={t(
            'import.notConnected',
            '{{service}} is not connected yet. Enter its key here, or connect it in the <a>settings</a>.',
          )}
          marks={{ a: <Link to="/settings/connections" className="font-medium text-primary-text" /> }}
          values={{ service: title }}
        />
      </p>
      <TextField
        label={field.label}
        type="password"
        autoComplete="off"
        value={key}
        problem={problem}
        onChange={(value) => {
          if (error) connect.reset()
          setKey(value)
        }}
        onKeyDown={(event: KeyboardEvent) => event.key === 'Enter' && send()}
      />
      <StepFooter>
        <Button onClick={onBack}>{t('common:back', 'Back')}</Button>
        <Button variant="primary" disabled={!key.trim()} loading={connect.isPending} onClick={send}>
          {t('import.connect', 'Connect')}
        </Button>
      </StepFooter>
    </>
  )
}
