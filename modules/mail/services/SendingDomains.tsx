import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Button } from '~/shared/ui/Button'
import { DomainStatusBadge } from './DomainStatusBadge'
import { useMailDomains } from './useMailDomains'

const EmailDomainSetupDialog = promptPart(() =>
  import('./EmailDomainSetupDialog').then((file) => file.EmailDomainSetupDialog),
)

/** From which domains the company sends mail. Administrators add them here, too. */
export function SendingDomains() {
  const { t } = useTranslation('mailAdmin')
  const { isAdmin } = useCurrentWorkspace()
  const domains = useMailDomains()
  const [isOpen, setOpen] = useState(false)
  if (domains.length === 0 && !isAdmin) return null
  return (
    <section className="mt-8 border-t pt-8">
      <div className="flex items-center justify-between gap-4">
        <h2 className="heading text-lg">{t('domains.title', 'Domains')}</h2>
        {isAdmin && <Button onClick={() => setOpen(true)}>{t('domains.setUp', 'Set up')}</Button>}
      </div>
      {domains.length === 0 ? (
        <p className="mt-2 text-sm text-muted-foreground">
          {t('domains.none', 'Email comes from our address until you add the domain of your company.')}
        </p>
      ) : (
        <ul className="mt-2 divide-y text-sm">
          {domains.map(({ id, domain, status }) => (
            <li key={id} className="flex items-center justify-between gap-4 py-2">
              <span className="min-w-0 wrap-anywhere">{domain}</span>
              <DomainStatusBadge status={status} />
            </li>
          ))}
        </ul>
      )}
      {isOpen && <EmailDomainSetupDialog open onOpenChange={setOpen} />}
    </section>
  )
}
