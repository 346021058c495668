import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'
import { readDomain } from './addDomain'
import { isPublished, recordsOf, type DnsRecord } from './records'

const tell = (name: string, records: object[]) =>
  fetch(`${process.env.OUTSIDE_ADDRESS}/dns?name=${name}`, { method: 'POST', body: JSON.stringify(records) })

it('verifies a domain once its records stand in the DNS, and tells a wrong one from one that is missing', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const ask = (action: string, data?: object, who: 'owner' | 'editor' = 'owner') =>
    callFunction(people[who].client, 'mail-admin', { action, workspaceId, data })
  const name = `${crypto.randomUUID()}.example`
  expect(await ask('add_domain', { domain: name }, 'editor')).toEqual({ refused: 403 })
  const { domain } = await ask('add_domain', { domain: `https://${name.toUpperCase()}/` })
  expect(domain).toMatchObject({ domain: name, status: 'pending' })
  expect(await ask('add_domain', { domain: name })).toEqual({ refused: 409 })
  const check = async () => (await ask('check_domain', { domainId: domain.id })).domain

  const records: DnsRecord[] = domain.dns_records
  expect(await check()).toMatchObject({ status: 'pending', spf_verified: false })
  const needed = records.filter(({ type }) => type !== 'MX')
  for (const record of needed) await tell(record.name, [record])
  expect(await check()).toMatchObject({
    status: 'verified',
    dkim_verified: true,
    mx_verified: true,
    receives_mail: false,
  })
  await tell(
    name,
    records.filter((record) => record.name === name),
  )
  expect(await check()).toMatchObject({ status: 'verified', receives_mail: true })
  await tell(name, [{ type: 'TXT', value: 'v=spf1 include:other.example -all' }])
  expect(await check()).toMatchObject({ status: 'failed', spf_verified: false, dkim_verified: true })
})

const [spf, , dmarc, returns] = recordsOf('kiln.example', 'mail.example', 'z1', 'KEY') as [
  DnsRecord,
  DnsRecord,
  DnsRecord,
  DnsRecord,
]
it.each([
  ['an SPF with further senders', spf, ['v=spf1 mx include:spf.mail.example -all', 'other=1'], true],
  ['two SPF records', spf, [spf.value, 'v=spf1 -all'], false],
  ['a stricter DMARC', dmarc, ['v=DMARC1;p=reject; rua=mailto:a@b.example'], true],
  ['a name with a dot at its end', returns, ['Return.mail.example.'], true],
  ['another name', returns, ['other.example'], false],
])('judges %s', (_, record, found, isGood) => {
  expect(isPublished(record, found)).toBe(isGood)
})

it.each([
  ['maya@kiln.example', 'kiln.example'],
  ['http://www.kiln.example:80/a?b', 'www.kiln.example'],
  ['blåbær.example', 'xn--blbr-roah.example'],
  ['kiln', undefined],
  ['127.0.0.1', undefined],
  ['-a.example', undefined],
])('reads "%s" as the domain %s', (typed, domain) => {
  expect(readDomain(typed)).toBe(domain)
})
