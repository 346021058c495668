import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { expect, it } from 'vitest'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { builtTexts } from '~/tools/texts/builtTexts'
import { knownNews, sayNotice, sayNoticeDetail, type Notice } from './sayNotice'

for (const name of ['notices', 'common']) registerTranslationBundle('no', name, builtTexts('no', name))
const t = translations.writeIn('no')

it.each([
  ['chat_mention', 'Nadia Rossi in #opening', 'Nadia Rossi i #opening'],
  [
    'calendar_moved',
    'Maya changed the time or place of Glaze (week 2)',
    'Maya endret tid eller sted for Glaze (week 2)',
  ],
  ['proposal', 'Proposal signed (1 of 2): Cups', 'Forslag signert (1 av 2): Cups'],
  ['design_signoff', 'Guest asked for changes to Autumn', 'Guest ba om endringer i Autumn'],
  ['signable', 'The mail could not be delivered: Kiln safety', 'E-posten kunne ikke leveres: Kiln safety'],
  ['recurring_invoice', 'An invoice for Aska comes on 5 January', 'En faktura til Aska kommer 5. januar'],
  [
    'approval_given',
    'Maya approved Leave of Aiko, 28 Dec – 4 Jan, half a day',
    'Maya godkjente Fravær for Aiko, 28. des. – 4. jan., en halv dag',
  ],
  ['business_address', 'Business address approved: DE', 'Forretningsadressen er godkjent: Tyskland'],
  ['website_order', 'WEB-7 waits for an exchange rate', 'WEB-7 venter på en valutakurs'],
  ['automation', 'Maya gave you a task', 'Maya gave you a task'],
])('says news of the kind %s in the language of the reader', (kind, words, said) => {
  expect(sayNotice(t, { language: 'no' }, kind, words)).toBe(said)
})

it.each([
  ['bill_due', 'Pay R-7 by 2027-01-05.', '5. januar 2027'],
  ['bill_due', 'Pay R-7 until 2027-01-05.', '5. januar 2027'],
  ['system', 'A manager updated your 3h 20m entry on Jan 5, 2027.', '5. januar 2027'],
  ['employment_ended', 'These shifts are free again: 4 May Early, 5 Dec Late.', '4. mai Early, 5. des. Late'],
])('writes days below the title as readers of %s do', (type, message, said) => {
  expect(sayNoticeDetail(t, { language: 'no' }, { type, message, details: null })).toContain(said)
})

it('writes months and their sums as the reader does', () => {
  const message =
    'Sales, and the tax in them: 2026-11: 2066.80 EUR, 413.36 EUR; 2026-12: 10.00 EUR, 2.00 EUR. If you have reported these months, correct the return. If the sales were in the ledger already, reverse the new entries'
  const said = sayNoticeDetail(t, { language: 'no' }, { type: 'late_sales', message, details: null })
  expect(said).toMatch(/november 2026: 2\s066,80\s€, 413,36\s€; desember 2026: 10,00\s€, 2,00\s€\. Har /)
})

it('writes sums as the reader does', () => {
  const title = '1234.5 EUR came by card for INV-7, which was closed already'
  expect(sayNotice(t, { language: 'no' }, 'invoice', title)).toMatch(/1\s234,50/)
})

it.each([
  [
    { start_time: '2026-12-24T14:00:00Z', end_time: '2026-12-24T15:00:00Z' },
    /^24\. des\. 2026, 09:00.10:00 · Tidssone for den nordamerikanske østkysten$/,
  ],
  [
    { start_time: '2026-12-23T23:00:00Z', end_time: '2026-12-24T23:00:00Z', all_day: true, timezone: 'Europe/Oslo' },
    /^24\. des\. 2026$/,
  ],
])('says of an event when it is for the reader', (details, said) => {
  const notification = { type: 'calendar_invite', message: 'Thursday', details } as Notice
  expect(sayNoticeDetail(t, { language: 'nb', timeZone: 'America/New_York' }, notification)).toMatch(said)
})

const sources = readdirSync('backend', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(sql|ts)$/.test(file) && !/\.test\.ts$|^sample/.test(file))
  .map((file) => ({ file, words: readFileSync(`backend/${file}`, 'utf8') }))
const written = sources.map(({ words }) => words).join('\n')

it('knows only sentences that the backend still writes', () => {
  /** Two words in a row from its longest part, as others are put together there. */
  const markOf = (english: string) => {
    const parts = english.split(/\{\{\w+\}\}/).toSorted((one, other) => other.length - one.length)
    return /[\w’']+( [\w’']+)?/.exec(parts[0]!)![0]
  }
  const texts = knownNews.flatMap(([, { titles, details = [] }]) => [...titles, ...details])
  // SQL writes an apostrophe twice.
  const said = written.replaceAll("''", "'")
  expect(texts.filter(({ english }) => !said.includes(markOf(english)))).toEqual([])
})

/** The items of a list in SQL, up to what follows it. */
function itemsOf(list: string): string[] {
  const items = ['']
  let depth = 0
  for (const [part] of list.matchAll(/'[^']*'|[^']/g)) {
    if (part === '(') depth++
    if (part === ')' && --depth < 0) break
    if (part === ',' && depth === 0) items.push('')
    else items[items.length - 1] += part
  }
  return items
}

/** Files that write news of several kinds for others, and how those name the kind. */
const passedOn: Record<string, RegExp> = {
  'chat_channels.sql': /then '((?:chat|dm|broadcast|thread)_\w+)'/g,
  'crm_notices.sql': /tell_of_customer\([^']*'\w+', '(\w+)'/g,
  'notifications.sql': /tell_of_leaver\([^'$]*'(\w+)'/g,
  'journal_entries.sql': /tell_bookkeepers\([\w.]+, '(\w+)'/g,
  'hub_bookings.sql': /tell_booked\([^']*'(\w+)'/g,
  'hub_tasks.sql': /tell_of_task\([^']*'(\w+)'/g,
  'tellMakers.ts': /type: '(design_\w+)'/g,
  'plotvex_sites.sql': /tell_safety_work\('(\w+)'/g,
  'training_records.sql': /_date(?:::date)?, '(\w+_\w+)', '/g,
  'tell-guests.ts': /`(calendar_)\$/g,
}

const kindsInUse = () =>
  sources.flatMap(({ file, words }) =>
    [...words.matchAll(/insert into notifications \(([^)]*)\)\s*(?:select|values \()(.*?)(?:;|`|$)/gs)].flatMap(
      ([, columns = '', values = '']) => {
        const place = columns.split(',').findIndex((column) => column.trim() === 'type')
        const named = itemsOf(values)[place]?.match(/(?<=')[a-z_]+(?=')/g)
        const others = passedOn[basename(file)]
        return named ?? (others ? [...written.matchAll(others)].map(([, kind = '']) => kind) : [`one in ${file}`])
      },
    ),
  )

it('has a sentence for every kind of news, as all its readers would get English without one', () => {
  const kinds = kindsInUse()
  expect(kinds.length).toBeGreaterThan(20)
  expect(kinds.filter((kind) => !knownNews.some(([start]) => kind.startsWith(start)))).toEqual([])
})

it('knows under which of their switches people find each kind of news', () => {
  const list = readFileSync('backend/schema/core/notification_preferences.sql', 'utf8')
  const named = [...list.matchAll(/when type ~ '([^']+)' then/g)].map(([, pattern = '']) => new RegExp(pattern))
  expect(kindsInUse().filter((kind) => !named.some((pattern) => pattern.test(kind)))).toEqual([])
})

it('has the sentences that are handed to whoever tells them, each for its kind', () => {
  /** Where the kind stands among what is handed over. */
  const tellers = { tell_shop: undefined, tell_bookkeepers: 1, tell_of_customer: 2, tell_of_leaver: 2 }
  const unsaid = sources.flatMap(({ words }) =>
    [...words.matchAll(/select internal\.(tell_\w+)\(|perform internal\.(tell_\w+)\(/g)].flatMap((call) => {
      const name = call[1] ?? call[2] ?? ''
      if (!(name in tellers)) return []
      const handed = itemsOf(words.slice(call.index + call[0].length))
      const place = tellers[name as keyof typeof tellers]
      const kind = place === undefined ? 'website_order' : (/'(\w+)'/.exec(handed[place] ?? '')?.[1] ?? '')
      const known = knownNews
        .filter(([start]) => kind.startsWith(start))
        .flatMap(([, { titles, details = [] }]) => [...titles, ...details])
      const parts = handed.flatMap((item) =>
        [...item.matchAll(/'([^']*)'/g)].flatMap(([, text = '']) => text.split(/%s|\{number\}/)),
      )
      return parts
        .map((part) => part.trim())
        .filter((part) => /^[A-Za-z]+ [a-z,]+ [a-z]/.test(part))
        .filter((part) => !known.some(({ english }) => english.includes(part)))
        .map((part) => `${kind}: ${part}`)
    }),
  )
  expect(unsaid).toEqual([])
})
