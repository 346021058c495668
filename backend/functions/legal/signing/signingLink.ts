import { markOf } from '~/backend/server/links/marks'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { linkSecret } from '~/backend/server/links/linkSecret'

type Asked = { id: string; proposal_id?: string | null }

/** Where a person signs. It stands for them: only their own mail, or they themselves, may get it. */
export async function signingLink(sql: Sql, { secrets, address }: Backend, signer: Asked): Promise<string> {
  if (signer.proposal_id) {
    const secret = await linkSecret(sql, secrets, { kind: 'proposal', id: signer.proposal_id })
    return `${address}/p/proposal/${secret}?signer=${markOf(secrets, 'proposal signer', signer.id)}`
  }
  return `${address}/p/sign/${await linkSecret(sql, secrets, { kind: 'signing', id: signer.id })}`
}
