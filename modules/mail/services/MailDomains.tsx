import { Globe } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { DomainCard } from './DomainCard'
import { useAdminMailDomains } from './useAdminMailDomains'

/** The domains in whose name the workspace sends mail. */
export function MailDomains() {
  const { t } = useTranslation('ui-settings')
  const { domains, add, check, remove } = useAdminMailDomains()
  const form = useForm({ name: '' }, ({ name }) => ({
    name: !name.trim() && t('domains.missing', 'Enter a domain such as company.example'),
  }))
  const name = form.field('name')
  const submit = () => form.check() && add.mutate(form.values.name, { onSuccess: () => form.reset() })
  return (
    <>
      <form action={() => void submit()} className="mb-6 flex items-start gap-2">
        <TextField
          label={t('domains.name', 'Domain')}
          help={t('domains.help', 'Email then comes from your own address, such as hello@company.example')}
          placeholder="company.example"
          inputMode="url"
          autoCapitalize="none"
          {...name}
          problem={add.error ? reasonOf(add.error) : name.problem}
          onChange={(value) => {
            name.onChange(value)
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
            text={t('domains.noneText', 'Add the domain of your website to send email from it.')}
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
