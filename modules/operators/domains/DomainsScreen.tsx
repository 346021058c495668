import { useQuery } from '@tanstack/react-query'
import { Globe, Search } from 'lucide-react'
import { useState, type ReactNode, type SubmitEvent } from 'react'
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { TextField } from '~/shared/ui/TextField'
import { DomainStatusBadge, SslStatusBadge } from './DomainBadges'
import { RenewDialog } from './RenewDialog'
import { domainsQuery, useDomainLookup, type ListedDomain } from './useDomains'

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
  const mayRenew = opensArea(useOperatorAreas(), 'workspaces')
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
    <Page title={t('nav:domains', 'Domains')} ground="sheet" scrolls={false}>
      <form onSubmit={lookUp} className="flex max-w-form shrink-0 items-end gap-2 px-4 pb-4 md:px-6">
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
          className="mx-4 mb-5 flex max-w-form shrink-0 flex-wrap items-center gap-3 rounded-lg border px-4 py-3 text-sm md:mx-6"
        >
          <span className="min-w-0 flex-1 truncate font-medium">{domainInfo.domain}</span>
          {domainInfo.status && <DomainStatusBadge status={domainInfo.status} />}
          {domainInfo.sslStatus && <SslStatusBadge status={domainInfo.sslStatus} />}
          {domainInfo.expirationDate && <Moment value={domainInfo.expirationDate} />}
          {mayRenew && renewButton(domainInfo.domain)}
        </section>
      )}
      <QueryView query={useQuery(domainsQuery)} errorTitle={t('domains.failed', 'Domains could not be loaded')}>
        {(domains) =>
          domains.length === 0 ? (
            <EmptyState icon={Globe} title={t('domains.empty', 'No domains yet')} />
          ) : (
            <DomainTable domains={domains} renewButton={mayRenew ? renewButton : undefined} />
          )
        }
      </QueryView>
      {renewed && <RenewDialog domain={renewed} onClose={() => setRenewed(undefined)} />}
    </Page>
  )
}

type TableProps = { domains: ListedDomain[]; renewButton: ((domain: string) => ReactNode) | undefined }

/** Whose each domain is, and which one ends next. */
function DomainTable({ domains, renewButton }: TableProps) {
  const { t } = useTranslation('admin')
  const ends = ({ expires_at }: ListedDomain) => expires_at && <Moment value={expires_at} />
  return (
    <DataTable
      label={t('nav:domains', 'Domains')}
      rows={domains}
      nameOf={({ name }) => name}
      columns={[
        {
          id: 'name',
          label: t('domains.one', 'Domain'),
          width: 200,
          grow: 2,
          sortBy: ({ name }) => name,
          cell: ({ name }) => <span className="font-medium">{name}</span>,
        },
        {
          id: 'workspace',
          label: t('domains.workspace', 'Workspace'),
          width: 180,
          sortBy: ({ workspace }) => workspace?.name,
          cell: ({ workspace, workspace_id }) =>
            workspace &&
            workspace_id && <RecordLink name={workspace.name} href={workspaceAddress(workspace_id)} hasMark={false} />,
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 130,
          stays: true,
          sortBy: ({ status }) => status,
          cell: ({ status }) => <DomainStatusBadge status={status} />,
        },
        {
          id: 'ssl',
          label: t('domains.certificate', 'Certificate'),
          width: 150,
          sortBy: ({ ssl_status }) => ssl_status,
          cell: ({ ssl_status }) => ssl_status && <SslStatusBadge status={ssl_status} />,
        },
        {
          id: 'ends',
          label: t('domains.ends', 'Expires'),
          width: 110,
          stays: true,
          sortBy: ({ expires_at }) => expires_at,
          cell: ends,
        },
        ...(renewButton
          ? [
              {
                id: 'renew',
                label: '',
                width: 100,
                grow: 0,
                stays: true,
                isEnd: true,
                cell: ({ name }: ListedDomain) => renewButton(name),
              },
            ]
          : []),
      ]}
      listRow={(domain) => ({
        href: domain.workspace_id ? workspaceAddress(domain.workspace_id) : undefined,
        title: domain.name,
        detail: (
          <>
            {ends(domain)}
            {domain.workspace && ` · ${domain.workspace.name}`}
          </>
        ),
        badge: <DomainStatusBadge status={domain.status} />,
        menu: renewButton?.(domain.name),
      })}
    />
  )
}
