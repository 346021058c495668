import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { formsOf } from '~/backend/functions/create/projects/brandOffers'
import type { Comparison, StoredElement } from '~/packages/core/templates/rules/storedDesign'
import { wordsOf } from '~/packages/core/templates/rules/storedDesign'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import type { CompanyEntity } from '~/packages/core/workspace/companyDetails'
import { resolveCompanyField } from '~/packages/core/workspace/companyFields'
import { loadSwearWords, swearingProblem } from '~/packages/core/templates/rules/swearing'

type Answers = Required<Pick<Comparison, 'saysSource' | 'problemOf'>>

const plain = (words: string) => words.normalize('NFC').replaceAll(/\s+/g, '')

/** What the texts say now that others follow: by the id of a saved text, and by the field of a company. */
async function readSources({ asService }: FunctionCall, workspaceId: string, texts: StoredElement[]) {
  const ids = texts.flatMap(({ brandAssetId }) => jsonText(brandAssetId as Json) || [])
  return asService(async (sql) => {
    const saved = await sql.query<{ id: string; name: string; data: Json; file_url: string | null }>(
      'select id, name, data, file_url from brand_hub_assets where workspace_id = $1 and id::text = any ($2)',
      [workspaceId, ids],
    )
    const companies = await sql.query<CompanyEntity & { id: string }>(
      'select * from equity_entities where workspace_id = $1 order by is_primary desc, entity_name',
      [workspaceId],
    )
    const [workspace] = await sql.query<{ details: Json }>(
      `select settings -> 'company_details' as details from workspaces where id = $1`,
      [workspaceId],
    )
    return { saved, companies, details: jsonObject(workspace?.details) }
  })
}

/**
 * Compares a change with its template twice where words have to be looked up: the first time notes down which, and believes
 * them. Most changes need none of it.
 */
export async function lookUpWords<Found>(
  call: FunctionCall,
  workspaceId: string,
  compare: (answers: Partial<Answers>) => Found,
): Promise<{ found: Found; answers: Partial<Answers> }> {
  const [texts, languages]: [StoredElement[], Set<string>] = [[], new Set()]
  const believed = compare({
    saysSource: (text) => texts.push(text) > 0,
    problemOf(_, { swearingFilterLanguages = [] }) {
      for (const language of swearingFilterLanguages) languages.add(language)
      return undefined
    },
  })
  if (texts.length === 0 && languages.size === 0) return { found: believed, answers: {} }
  const { saved, companies, details } = await readSources(call, workspaceId, texts)
  const swearing = new Map(
    await Promise.all([...languages].map(async (language) => [language, await loadSwearWords(language)] as const)),
  )
  const answers: Answers = {
    saysSource(text) {
      const { brandAssetId, companyField, companyEntityId: id } = text
      const words = plain(wordsOf(text))
      const company = id ? companies.find((one) => one.id === id) : companies[0]
      const fact = typeof companyField === 'string' ? resolveCompanyField(companyField, company, details) : ''
      const forms = saved.filter((asset) => asset.id === brandAssetId).flatMap(formsOf)
      return [fact, ...forms].some((form) => form !== '' && plain(form) === words)
    },
    problemOf(words, { swearingFilterLanguages = [] }) {
      const [word] = swearingFilterLanguages.flatMap((language) => swearing.get(language)?.(words) ?? [])
      return word ? swearingProblem(word) : undefined
    },
  }
  return { found: compare(answers), answers }
}
