import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { textOfOthers } from '~/backend/server/textOfOthers'
import { followingPatch } from '~/packages/core/brand/brandUses'
import type { CompanyEntity } from '~/packages/core/workspace/companyDetails'
import { resolveCompanyField } from '~/packages/core/workspace/companyFields'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Company = CompanyEntity & { id: string }

/**
 * The pages of a template with what the company of a workspace says of itself, for people who have no other way to learn it. What
 * it says nothing about is hidden where the template is somebody else's, as only a sample stands there.
 */
export async function inCompanyWords(
  { asService }: FunctionCall,
  workspaceId: string,
  { pages, isOfOthers }: { pages: Json; isOfOthers: boolean },
): Promise<Json> {
  if (!Array.isArray(pages) || !JSON.stringify(pages).includes('"companyField"')) return pages
  const { companies, details } = await asService(async (sql) => {
    const [workspace] = await sql.query<{ details: Json }>(
      `select settings -> 'company_details' as details from workspaces where id = $1`,
      [workspaceId],
    )
    const all = 'select * from equity_entities where workspace_id = $1 order by is_primary desc, entity_name'
    return { companies: await sql.query<Company>(all, [workspaceId]), details: jsonObject(workspace?.details) }
  })
  const withWords = (element: Json): Json => {
    const fields = jsonObject(element)
    const [field, id] = [jsonText(fields.companyField), jsonText(fields.companyEntityId)]
    if (!field) return element
    const company = id ? companies.find((one) => one.id === id) : companies[0]
    const words = resolveCompanyField(field, company, details)
    if (!words && isOfOthers) return { ...fields, visible: false }
    return { ...fields, ...followingPatch(fields, words, textOfOthers) }
  }
  return pages.map((page) => {
    const { elements, ...more } = jsonObject(page)
    return Array.isArray(elements) ? { ...more, elements: elements.map(withWords) } : page
  })
}
