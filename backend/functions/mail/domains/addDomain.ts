/*
 * Turns what somebody typed into a domain name and registers it with its DNS records and a fresh
 * RSA key pair. The public key goes into the records, and the private key is stored sealed in a
 * table of its own.
 */
import { generateKeyPair, randomBytes } from 'node:crypto'
import { domainToASCII } from 'node:url'
import { promisify } from 'node:util'
import { seal } from '~/backend/server/connections/seal'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mailHost, recordsOf } from './records'

/** "https://Kiln.example/shop" or an address in it is what people paste; the DNS knows "kiln.example". */
export function readDomain(typed: string): string | undefined {
  const name = domainToASCII(
    typed
      .trim()
      .replace(/^\w+:\/\//, '')
      .replace(/^.*@/, '')
      .replace(/[/:?#].*/s, '')
      .replace(/\.$/, ''),
  )
  // An invalid name has become an empty string and fails the length check. The last label must
  // start with a letter, which rules out IPv4 addresses.
  const isDomain = /^(?=.{4,253}$)([a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?\.)+[a-z][a-z0-9-]*[a-z0-9]$/.test(name)
  return isDomain ? name : undefined
}

/** Makes the records of a domain, with a key of its own that signs its mail. */
export async function addDomain({ asService, userId, backend }: FunctionCall, workspaceId: string, typed: string) {
  const domain = readDomain(typed)
  if (!domain) throw new FunctionProblem(400, 'Enter a domain such as company.example')
  const keys = await promisify(generateKeyPair)('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'der' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  })
  const selector = `z${randomBytes(4).toString('hex')}`
  const records = recordsOf(domain, mailHost(backend.address), selector, keys.publicKey.toString('base64'))
  return asService(async (sql) => {
    // On a conflict no row is returned, which becomes the 409.
    const [added] = await sql.query<{ id: string; domain: string }>(
      `insert into email_domains (workspace_id, created_by, domain, dns_records) values ($1, $2, $3, $4)
       on conflict (workspace_id, domain) do nothing returning *`,
      [workspaceId, userId, domain, JSON.stringify(records)],
    )
    if (!added) throw new FunctionProblem(409, `${domain} is here already`)
    // Sealing needs the id of the new row, so it has to follow the insert.
    const sealed = seal(backend.secrets, added.id, { selector, privateKey: keys.privateKey })
    await sql.query('insert into email_domain_keys (domain_id, workspace_id, sealed) values ($1, $2, $3)', [
      added.id,
      workspaceId,
      sealed,
    ])
    return added
  })
}
