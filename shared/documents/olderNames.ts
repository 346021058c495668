import { countryCode } from '~/packages/core/countries'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'
import type { DocumentRecords } from './documentValues'

/** What stands on the paper, as newer templates name it. */
type Paper = Record<string, unknown>

const countryNames = new Intl.DisplayNames(['en'], { type: 'region' })

/** Papers are English, also in what they say of a country. */
function countryName(typed: string): string {
  const code = countryCode(typed)
  return (code && countryNames.of(code)) || typed
}

const numbered = (name: string, points: Json[] = []) =>
  Object.fromEntries(
    points
      .slice(0, 3)
      .map((point, index) => [`${name}${index + 1}`, jsonText(point) || jsonText(jsonObject(point).title)]),
  )

/** What older templates ask for. They name a paper after its type, and several types by the name of another. */
export function olderNames(records: DocumentRecords, paper: Paper, rates: number[], company: JsonObject): Paper {
  const { bank, defaults, document, agenda, keyPoints, metrics = [] } = records
  const percent = rates.length > 0 ? rates : [records.money?.tax_rate ?? defaults?.default_tax_rate ?? 0]
  const named = {
    ...paper,
    scope: paper.description,
    start_date: paper.date,
    end_date: paper.valid_until ?? paper.due_date,
  }
  const routing = bank?.bank_routing && `${bank.bank_routing_name ?? ''} ${bank.bank_routing}`.trim()
  const account = [bank?.bank_name, routing, bank?.bank_iban || bank?.bank_account, bank?.bank_swift]
  return {
    proposal: named,
    quote: named,
    contract: named,
    invoice: { ...named, tax_rate: percent.map((rate) => `${rate}%`).join(', ') },
    nda: { purpose: paper.description, duration: 'two years' },
    presentation: named,
    report: { ...named, type: 'Report', summary: paper.description },
    jurisdiction: countryName(jsonText(company.jurisdiction) || jsonText(company.country)),
    defaults: {
      ...defaults,
      // The last sign stands in the template.
      tax_rate: percent.join('% + '),
      payment_terms: document.payment_terms || defaults?.default_payment_terms,
      payment_instructions: account.filter(Boolean).join(', '),
      footer: defaults?.footer_text,
    },
    ...numbered('finding', keyPoints),
    ...numbered('recommendation', agenda),
    ...Object.fromEntries(metrics.map((metric, index) => [`metric${index + 1}`, metric])),
  }
}
