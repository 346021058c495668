import { callAI } from '~/packages/core/ai/callAI'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import { withoutFence } from '~/packages/core/ai/withoutFence'
import { languageOfReader } from '~/packages/core/languages/languageFor'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { textOf } from '~/packages/core/markup/textOf'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { literal } from '~/shared/records/filters'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { constitutionPart } from '~/modules/legal/services/analyzeConstitution'
import { buildGrantTermsInstruction, type GrantData, type PaperTerms } from './papers'
import { fillPaper, usualPaper } from './usualPapers'

type Templates = Database['public']['Tables']['equity_document_templates']
export type EquityDocumentTemplate = Templates['Row']

export const templatesQuery = (entityId: string) =>
  backendQuery(['equity-document-templates', entityId], () =>
    backendClient.from('equity_document_templates').select().eq('entity_id', entityId).order('name').order('id'),
  )

export const storeTemplate = async (template: Templates['Insert']) => {
  await backendClient.from('equity_document_templates').upsert(template).select('id').single().throwOnError()
}

export const deleteTemplate = async (id: string) => {
  await backendClient.from('equity_document_templates').delete().eq('id', id).select('id').single().throwOnError()
}

/** Grants by the name of who gets them, the latest first. */
export async function findGrants(entityId: string, words: string, signal: AbortSignal) {
  let found = backendClient
    .from('equity_grants')
    .select('id, grantee_name, shares_granted, grant_date')
    .eq('entity_id', entityId)
  const filter = buildSearchFilter(words, { columns: ['grantee_name', 'grantee_email'] })
  if (filter) found = found.or(filter)
  return (await found.order('grant_date', { ascending: false }).limit(20).abortSignal(signal).throwOnError()).data
}

/** A grant with all that its papers say. */
export const grantFactsQuery = (id: string) =>
  backendQuery(['equity-grants', id, 'facts'], () =>
    backendClient.from('equity_grants').select('*, holder:equity_stakeholders(address)').eq('id', id),
  )
export type GrantFacts = AnswerOf<typeof grantFactsQuery>[number]

/** In which language a holder reads: as a customer of the company, or as somebody with an account here. */
async function languageOfHolder(workspaceId: string, email: string): Promise<string | null | undefined> {
  const [contacts, accounts] = await Promise.all([
    backendClient
      .from('hub_contacts')
      .select('preferred_language')
      .eq('workspace_id', workspaceId)
      .ilike('email', literal(email))
      .neq('preferred_language', '')
      .is('deleted_at', null)
      .limit(1)
      .throwOnError(),
    backendClient.from('profiles').select('locale').ilike('email', literal(email)).limit(1).throwOnError(),
  ])
  return contacts.data[0]?.preferred_language ?? accounts.data[0]?.locale
}

/**
 * How a paper speaks: to a holder in their language, and a text of the company's own goes on in its own. `email` is missing where
 * the company itself reads it. `language` is the one that somebody has chosen.
 */
export async function letterOfPaper(
  workspaceId: string,
  { email, templateHtml, language: chosen }: { email?: string | null; templateHtml?: string; language?: string },
): Promise<Letter> {
  const own = email && templateHtml === undefined && !chosen ? await languageOfHolder(workspaceId, email) : null
  const language =
    chosen ?? (templateHtml === undefined ? languageOfReader(own) : languageWritten(textOf(templateHtml)))
  return letterIn((await textsHere(language, 'letters')) ? language : 'en')
}

export type GenerationRequest = PaperTerms & {
  documentType: string
  letter: Letter
  grantData: GrantData
  /** The company's own text for this kind of paper. */
  templateHtml?: string
  customPrompt?: string
  constitutionText?: string
}

const task = `You draft papers about shares for companies. Answer with the text alone, as an HTML fragment of headings, paragraphs, lists and tables, without styles. Begin with the draft that you are given: keep its language and what it says, fit it to the law of the jurisdiction, and add what that law asks for. Where something is not known, write a placeholder such as {{registration_number}}. Never invent names, numbers or dates.`

/** The draft of a paper. Without a provider it is the stored text with the given terms, and `isPlain` says so. */
export async function generateEquityDocument(request: GenerationRequest): Promise<{ html: string; isPlain: boolean }> {
  const { documentType, letter, jurisdiction, grantData, conditions, customPrompt, constitutionText } = request
  const draft = fillPaper(request.templateHtml ?? usualPaper(documentType, letter), grantData, request, letter)
  const parts = [
    `Document: ${documentType.replaceAll('_', ' ')}`,
    `Jurisdiction: ${jurisdiction}`,
    `Particulars: ${JSON.stringify(grantData)}`,
    buildGrantTermsInstruction(conditions),
    customPrompt && `Wish: ${customPrompt}`,
    constitutionText && `From the constitution of the company:\n${constitutionText.slice(0, constitutionPart)}`,
    `Draft:\n${draft}`,
  ]
  const messages = [
    { role: 'system' as const, content: task },
    { role: 'user' as const, content: parts.filter(Boolean).join('\n\n') },
  ]
  const answer = await unlessNoProvider(callAI({ messages, max_tokens: 8000 }))
  if (answer === undefined) return { html: cleanHtml(draft), isPlain: true }
  const html = cleanHtml(withoutFence(answer))
  if (!html.trim()) throw new Error('The answer was empty. Try again')
  return { html, isPlain: false }
}
