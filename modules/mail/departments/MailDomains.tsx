import { Globe } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { errorMessageOf } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { DomainCard } from './DomainCard'
import { useMailDomains } from './useMailDomains'

/** The domains in whose name the workspace sends mail. */
export function MailDomains() {
  const { t } = useTranslation('ui-settings')
  const { domains, add, check, remove } = useMailDomains()
  const [name, setName] = useState('')
  const [isTried, setTried] = useState(false)
  const submit = () => {
    setTried(true)
    if (!name.trim()) return
    add.mutate(name, {
      onSuccess: () => {
        setName('')
        setTried(false)
      },
    })
  }
  const problem = add.error
    ? errorMessageOf(add.error)
    : isTried && !name.trim()
      ? t('domains.missing', 'Enter a domain such as kiln.example')
      : undefined
  return (
    <>
      <form action={submit} className="mb-6 flex items-start gap-2">
        <TextField
          label={t('domains.name', 'Domain')}
          help={t('domains.help', 'Mail then comes from your own address, such as hello@kiln.example')}
          placeholder="kiln.example"
          inputMode="url"
          autoCapitalize="none"
          value={name}
          problem={problem}
          onChange={(value) => {
            setName(value)
            if (add.error) add.reset()
          }}
        />
        <div className="pt-6.5">
          <Button type="submit" variant="primary" loading={add.isPending}>
            {t('domains.add', 'Add domain')}
          </Button>
        </div>
      </form>
      <QueryView
        query={domains}
        size="panel"
        errorTitle={t('domains.unread', 'Domains could not be loaded')}
        empty={
          <EmptyState
            icon={Globe}
            size="panel"
            title={t('domains.none', 'No domains yet')}
            text={t('domains.noneText', 'Add the domain of your website to send mail from it.')}
          />
        }
      >
        {(rows) => (
          <div className="grid gap-4">
            {rows.map((domain) => (
              <DomainCard
                key={domain.id}
                domain={domain}
                isChecking={check.isPending && check.variables === domain.id}
                isRemoving={remove.isPending && remove.variables === domain.id}
                onCheck={() => check.mutate(domain.id)}
                onRemove={() => remove.mutate(domain.id)}
              />
            ))}
          </div>
        )}
      </QueryView>
    </>
  )
}
