import { splitName } from './splitName'
import { findOrCreateCompany } from '~/modules/growth/services/findOrCreateCompany'
import { backendClient } from '~/packages/db/backendClient'

/** A company or a person with whom we trade. */
export type Counterparty = { id: string; name: string; kind: 'contact' | 'company' }

type Caller = { workspaceId: string; userId: string }
type Wanted = { name: string; relationship: string; kind: Counterparty['kind'] }

/** Makes a counterparty of a typed name. A company of that name is taken as it is. */
export async function createCounterparty(caller: Caller, { name, relationship, kind }: Wanted): Promise<Counterparty> {
  const { workspaceId, userId } = caller
  if (kind === 'company') {
    const additionalFields = { tags: [relationship] }
    const made = await findOrCreateCompany({ workspaceId, userId, name, source: relationship, additionalFields })
    return { id: made.companyId, name: made.companyName, kind }
  }
  const id = crypto.randomUUID()
  const contact = {
    id,
    workspace_id: workspaceId,
    ...splitName(name),
    tags: [relationship],
    import_source: relationship,
  }
  await backendClient.from('hub_contacts').insert(contact).throwOnError()
  return { id, name: name.trim().replace(/\s+/g, ' '), kind }
}
