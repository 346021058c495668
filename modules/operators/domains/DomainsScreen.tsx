import { useQuery } from '@tanstack/react-query'
import { Globe, Search } from 'lucide-react'
import { useState, type SubmitEvent } from 'react'
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { TextField } from '~/shared/ui/TextField'
import { DomainStatusBadge, SslStatusBadge } from './DomainBadges'
import { RenewDialog } from './RenewDialog'
import { domainsQuery, useDomainLookup } from './useDomains'

/** The domains of workspaces, and any other one that the registrar knows. */
export function DomainsScreen() {
  const { t } = useTranslation('admin')
  const [typed, setTyped] = useState('')
  const [renewed, setRenewed] = useState<string>()
  const { lookupDomain, isLoading, domainInfo, clearDomainInfo } = useDomainLookup()
  const lookUp = (event: SubmitEvent) => {
    event.preventDefault()
    if (typed.trim()) void lookupDomain(typed).catch(() => {})
  }
  const renewButton = (domain: string) => (
    <Button
      size="sm"
      aria-label={t('domains.renewAsk', 'Renew {{domain}}', { domain })}
      onClick={() => setRenewed(domain)}
    >
      {t('domains.renew', 'Renew')}
    </Button>
  )
  return (
    <Page title={t('nav:domains', 'Domains')} ground="sheet">
      <form onSubmit={lookUp} className="flex max-w-form items-end gap-2 pb-4">
        <TextField
          label={t('domains.lookUp', 'Look up a domain')}
          placeholder="company.example"
          value={typed}
          onChange={(value) => {
            setTyped(value)
            clearDomainInfo()
          }}
        />
        <Button type="submit" icon={Search} loading={isLoading}>
          {t('domains.find', 'Look up')}
        </Button>
      </form>
      {domainInfo && (
        <section
          aria-label={domainInfo.domain}
          className="mb-5 flex max-w-form flex-wrap items-center gap-3 rounded-lg border px-4 py-3 text-sm"
        >
          <span className="min-w-0 flex-1 truncate font-medium">{domainInfo.domain}</span>
          {domainInfo.status && <DomainStatusBadge status={domainInfo.status} />}
          {domainInfo.sslStatus && <SslStatusBadge status={domainInfo.sslStatus} />}
          {domainInfo.expirationDate && <Moment value={domainInfo.expirationDate} />}
          {renewButton(domainInfo.domain)}
        </section>
      )}
      <QueryView query={useQuery(domainsQuery)} errorTitle={t('domains.failed', 'Domains could not be loaded')}>
        {(domains) =>
          domains.length === 0 ? (
            <EmptyState icon={Globe} title={t('domains.empty', 'No domains yet')} />
          ) : (
            <ul aria-label={t('nav:domains', 'Domains')} className="divide-y border-t text-sm">
              {domains.map(({ id, name, status, ssl_status, expires_at, workspace_id, workspace }) => (
                <li key={id} className="flex min-h-13 flex-wrap items-center gap-3 py-2">
                  <span className="min-w-0 flex-1 max-md:basis-full">
                    <span className="block truncate font-medium">{name}</span>
                    {workspace && workspace_id && (
                      <span className="text-xs text-muted-foreground">
                        <RecordLink name={workspace.name} href={workspaceAddress(workspace_id)} hasMark={false} />
                      </span>
                    )}
                  </span>
                  <DomainStatusBadge status={status} />
                  {ssl_status && <SslStatusBadge status={ssl_status} />}
                  <span className="w-24 text-muted-foreground">{expires_at && <Moment value={expires_at} />}</span>
                  {renewButton(name)}
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
      {renewed && <RenewDialog domain={renewed} onClose={() => setRenewed(undefined)} />}
    </Page>
  )
}
