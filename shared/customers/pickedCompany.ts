import type { Option } from '~/shared/ui/options'
import { findOrCreateCompany } from './findOrCreateCompany'

/** No company has this as its id. */
const notYetMade = 'new'

export const newCompany = (name: string): Option => ({ value: notYetMade, label: name, face: { shape: 'square' } })

export const companyOption = (
  company: { id: string; name: string; logo_url: string | null } | null | undefined,
): Option | null =>
  company ? { value: company.id, label: company.name, face: { url: company.logo_url, shape: 'square' } } : null

/** The id of what was picked, after making the company if it is a new one. */
export async function pickedCompanyId(
  picked: Option | null,
  caller: { workspaceId: string; userId: string },
): Promise<string | null> {
  if (picked?.value !== notYetMade) return picked?.value ?? null
  // As its own form would make it.
  const additionalFields = { owner_id: caller.userId, status: 'active' }
  const { companyId } = await findOrCreateCompany({ ...caller, name: picked.label, source: 'manual', additionalFields })
  return companyId
}
