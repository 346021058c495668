/*
 * Compares the DNS records a domain should have with what the DNS answers, and stores the outcome.
 * The lookups run side by side, each is judged as good, wrong or absent, and together they give
 * the status.
 */
import { Resolver } from 'node:dns/promises'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { incomingMail, isPublished, type DnsRecord } from './records'

/** What stands in the DNS under the name of a record; nothing where there is no such name. */
async function lookUp(resolver: Resolver, { type, name }: DnsRecord): Promise<string[]> {
  try {
    if (type === 'CNAME') return await resolver.resolveCname(name)
    if (type === 'MX') return (await resolver.resolveMx(name)).map(({ exchange }) => exchange)
    // A long TXT value arrives in pieces of at most 255 bytes, which must be joined before
    // comparing.
    return (await resolver.resolveTxt(name)).map((parts) => parts.join(''))
  } catch (error) {
    const code = error instanceof Error && 'code' in error ? error.code : undefined
    // These codes mean that there is no such name or no record of this type. Any other error says
    // nothing about the domain, so it must not count as absent.
    if (code === 'ENOTFOUND' || code === 'ENODATA') return []
    throw new FunctionProblem(502, 'The DNS does not answer. Try again in a few minutes')
  }
}

/**
 * Unrelated TXT entries may share a name with SPF, so only another SPF text counts as a rival
 * there. For other purposes any answer does.
 */
const isRival = ({ purpose }: DnsRecord, found: string[]) =>
  purpose === 'SPF' ? found.some((text) => /^v=spf1/i.test(text)) : found.length > 0

/** Looks the records up. One that says something else has failed, one that is not there may still be on its way. */
export async function checkDomain({ asService }: FunctionCall, workspaceId: string, id: string) {
  const [domain] = await asService((sql) =>
    sql.query<{ dns_records: DnsRecord[] }>(
      'select dns_records from email_domains where workspace_id = $1 and id::text = $2',
      [workspaceId, id],
    ),
  )
  if (!domain) throw new FunctionProblem(404, 'This domain no longer exists')
  const resolver = new Resolver({ timeout: 5000, tries: 2 })
  if (process.env.DNS_SERVER) resolver.setServers([process.env.DNS_SERVER])
  // One failed lookup rejects them all, so the stored status stays as it was.
  const results = await Promise.all(
    domain.dns_records.map(async (record) => {
      const found = await lookUp(resolver, record)
      const isGood = isPublished(record, found)
      return { purpose: record.purpose, isGood, isWrong: !isGood && isRival(record, found) }
    }),
  )
  const isGood = (purpose: string) => results.some((result) => result.purpose === purpose && result.isGood)
  // The record for incoming mail does not affect the status: a domain can be verified without
  // receiving mail here.
  const needed = results.filter(({ purpose }) => purpose !== incomingMail)
  // One wrong record outweighs missing ones: with SPF wrong and DKIM absent the result is
  // "failed", not "pending".
  const status = needed.every((result) => result.isGood)
    ? 'verified'
    : needed.some((result) => result.isWrong)
      ? 'failed'
      : 'pending'
  // `mx_verified` reflects the Return-Path record, while the record for incoming mail is kept in
  // `receives_mail`.
  const [checked] = await asService((sql) =>
    sql.query(
      `update email_domains set status = $2, spf_verified = $3, dkim_verified = $4, dmarc_verified = $5, mx_verified = $6,
         receives_mail = $7, checked_at = now() where id::text = $1 returning *`,
      [id, status, isGood('SPF'), isGood('DKIM'), isGood('DMARC'), isGood('Return-Path'), isGood(incomingMail)],
    ),
  )
  return checked
}
