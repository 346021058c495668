import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { countryIn } from '~/packages/core/states'
import { letterIn } from '~/packages/core/languages/letterIn'
import { offerGaps } from '~/packages/core/people/recruitment'
import { lawText, plainOffer } from './recruitment/plainTexts'
import { statutory } from './regulations/statutory'

const words = (most = 300) => v.nullish(v.pipe(v.string(), v.trim(), v.maxLength(most)), '')
const workspace_id = v.pipe(v.string(), v.uuid())
const generate = v.object({
  mode: v.literal('generate'),
  workspace_id,
  offer_type: words(),
  country_code: words(2),
  candidate: v.object({ name: words(), email: words() }),
  entity: v.nullish(v.object({ entity_name: words(), legal_name: words(), jurisdiction: words() })),
  position: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(300)),
  department: words(),
  employment_type: words(),
  salary: words(),
  currency: words(3),
  salary_frequency: v.nullish(v.pipe(v.string(), v.maxLength(20)), 'annual'),
  manager_name: words(),
  start_date: words(10),
  benefits: words(4000),
  custom_notes: words(4000),
  response_deadline: words(10),
  /** Of whoever writes it. */
  language: words(10),
})
const validate = v.object({
  mode: v.literal('validate'),
  workspace_id,
  document_text: v.pipe(v.string(), v.maxLength(100_000)),
  country_code: words(2),
})
const tries = limiter(60, 60 * 60_000)

const system = `You write offer letters for an employer. Answer with the letter alone, in Markdown. Its first line is "Subject: " with the subject.
Use only the facts that are given and never invent pay, benefits or rights. Name the pay, the first day, leave, the notice period and until when the offer holds.`

/** Writes an offer of employment, or reads one for what it lacks. Without an AI provider it is plain, and says so. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const asked = await readBody(call.request, v.variant('mode', [generate, validate]))
  const [company] = await call.asCaller((sql) =>
    sql.query<{ name: string }>(
      `select name from workspaces where id = $1 and id in (select my_workspaces('hr', 'manage'))`,
      [asked.workspace_id],
    ),
  )
  if (!company) throw new FunctionProblem(403, 'Only HR can write offers')
  if (asked.mode === 'validate') return { compliance: offerGaps(asked.document_text) }
  if (!tries.take(call.userId)) throw new FunctionProblem(429, 'Too many texts. Try again in an hour')
  const { mode: _, workspace_id: __, candidate, entity, country_code, language, ...offer } = asked
  const jurisdiction = country_code || countryIn(entity?.jurisdiction) || ''
  const award = statutory[jurisdiction]
  const facts = { ...offer, name: candidate.name, company: entity?.legal_name || entity?.entity_name || company.name }
  const provider = await providerOf(call)
  const document_text = provider
    ? await askForWords(
        provider,
        [
          { role: 'system', content: `${system}\nWrite it in the language “${letterIn(language).language}”.` },
          { role: 'user', content: `The facts: ${JSON.stringify(facts)}\n${lawText(award)}` },
        ],
        3000,
      )
    : plainOffer(facts, award, letterIn(language, jurisdiction))
  return {
    document_text: document_text.trim(),
    compliance: offerGaps(document_text),
    rule_summary: award
      ? `${lawText(award)} That is how we knew it in ${award.year}: check it before the letter goes out.`
      : '',
    jurisdiction,
    isPlain: !provider,
  }
})
