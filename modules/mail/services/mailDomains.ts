import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

export type DnsRecord = { type: string; name: string; value: string; purpose?: string }

export type MailDomain = {
  id: string
  domain: string
  status: string
  dns_records: DnsRecord[]
  spf_verified?: boolean
  dkim_verified?: boolean
  dmarc_verified?: boolean
  /** Of the record that brings back what could not be delivered. */
  mx_verified?: boolean
  /** Mail to its addresses arrives here. */
  receives_mail?: boolean
  checked_at: string | null
}

/** Domains of the workspace, as everybody in it may see them. Whoever cannot read them sees none. */
export const ownDomainsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['mail-domains', workspaceId],
    queryFn: async ({ signal }) => {
      const domains = backendClient.from('email_domains').select('*').eq('workspace_id', workspaceId)
      const { data, error } = await domains.order('created_at', { ascending: false }).abortSignal(signal)
      if (error) console.warn('[Domains] Query error:', error)
      return data ?? []
    },
    enabled: workspaceId !== '',
  })

/** Domains of the workspace, for its administrators. */
export function mailDomainsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-admin', 'domains', workspaceId],
    queryFn: () => callFunction('mail-admin', { action: 'list_domains', workspaceId }, 'domains'),
  })
}

/** The domains at which mailboxes can be made. */
export function mailboxDomainsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-mailboxes', 'domains', workspaceId],
    queryFn: () => callFunction('mail-admin', { action: 'list_mailbox_domains', workspaceId }, 'mailbox_domains'),
  })
}

/** Adds a domain, looks its records up again, or removes it. */
export const changeDomain = (
  workspaceId: string,
  action: 'add_domain' | 'check_domain' | 'remove_domain',
  data: { domain?: string; domainId?: string },
) => callFunction('mail-admin', { action, workspaceId, data })

type Verified = Pick<MailDomain, 'spf_verified' | 'dkim_verified' | 'dmarc_verified' | 'mx_verified' | 'receives_mail'>
type Sign = [found: (record: DnsRecord) => boolean, flag: keyof Verified]

const purposes: [RegExp, keyof Verified][] = [
  [/spf/i, 'spf_verified'],
  [/dkim/i, 'dkim_verified'],
  [/dmarc/i, 'dmarc_verified'],
  [/return|bounce|rp/i, 'mx_verified'],
  [/incoming/i, 'receives_mail'],
]
const signs: Sign[] = [
  [({ type, value }) => type === 'TXT' && value.includes('v=spf1'), 'spf_verified'],
  [({ type, name }) => type === 'TXT' && name.includes('_domainkey'), 'dkim_verified'],
  [({ type, name }) => type === 'TXT' && name.includes('_dmarc'), 'dmarc_verified'],
  [({ type, name, value }) => type === 'CNAME' && (name.includes('rp.') || value.includes('rp.')), 'mx_verified'],
]

/** Whether the DNS has a record: by its purpose, or by what it says where none is named. */
export function isDnsRecordVerified(domain: Verified, record: DnsRecord): boolean {
  const named = purposes.find(([purpose]) => purpose.test(record.purpose ?? ''))
  const flag = named?.[1] ?? signs.find(([isIt]) => isIt(record))?.[1]
  return flag !== undefined && domain[flag] === true
}
