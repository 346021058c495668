import { lineWords } from '~/packages/core/documents/lineWords'
import { countryName } from '~/packages/core/countries'
import { paperWord } from '~/packages/core/documents/paperWords'
import type { Letter } from '~/packages/core/languages/letterIn'
import type { Translate } from '~/packages/core/translations'
import { companyFacts, footTexts } from '~/packages/core/documents/companyFacts'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { pictureAside } from '~/backend/server/pictures/pictureAside'
import { readPublicFile } from '~/backend/server/readPublicFile'
import type { StoredObject } from '~/backend/server/storage/storedObject'
import { taxesOf } from '~/packages/core/documents/taxes'
import { createPdf } from '~/packages/core/pdf/createPdf'
import { drawBrandedPdfHeader } from '~/packages/core/pdf/drawBrandedPdfHeader'
import { hasTooManyDots } from '~/packages/core/pdf/embedPicture'
import { unescaped } from '~/packages/core/unescaped'
import { companyDetailsOf, mapCompanyEntityToDetails } from '~/packages/core/workspace/companyDetails'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject, jsonText } from '~/packages/db/jsonObject'
import { readPaper, type ShownInvoice } from './readInvoice'

const written = (...values: (Json | undefined)[]) =>
  values.filter((value): value is string => typeof value === 'string' && value !== '')

const regionName = (country: Json, language: string) =>
  typeof country === 'string' ? countryName(country, language) : country

/** What the company says at the end of its papers, but for what stands further up. */
function belowPaper(values: JsonObject, t: Translate, ...said: string[]): string[] {
  const textsOf = (facts: typeof companyFacts) =>
    facts.flatMap(({ path, before }) => {
      const [group = '', name = ''] = path.split('.')
      const value = said.includes(path) ? '' : jsonText(jsonObject(values[group])[name]).trim()
      return value ? [paperWord(before.trim(), t), value].filter(Boolean).join(' ') : []
    })
  return [textsOf(companyFacts).join(' · '), ...textsOf(footTexts)]
}

const publicFile = `
  select o.* from storage.objects o join storage.buckets b on b.id = o.bucket_id and b.public where o.bucket_id = $1 and o.name = $2`

/** A logo that everybody may see here, as an address that holds it. Others are not fetched: the address comes from a form. */
async function ownLogo(sql: Sql, { files }: Backend, address: string | null): Promise<string | undefined> {
  if (!address || address.startsWith('data:')) return address ?? undefined
  const [, bucket = 'logos', name = address] = /\/object\/public\/([^/]+)\/([^?]+)/.exec(address) ?? []
  const [object] = await sql.query<StoredObject>(publicFile, [bucket, unescaped(name).replaceAll('\0', '')])
  if (!object || !/png|jpe?g/.test(object.metadata.mimetype)) return undefined
  const bytes = new Uint8Array(
    await new Response(files.read(object.version, 0, object.metadata.size - 1)).arrayBuffer(),
  )
  const smaller = hasTooManyDots(bytes) ? await pictureAside({ file: bytes, format: 'Png', longestSide: 1200 }) : null
  if (smaller && 'problem' in smaller) return undefined
  return `data:${object.metadata.mimetype};base64,${Buffer.from(smaller?.bytes ?? bytes).toString('base64')}`
}

/** A paper as the server draws it, where no page has: in a plain form. */
export async function plainPaper(
  sql: Sql,
  backend: Backend,
  kind: ShownInvoice['paper']['type'],
  id: string,
  letter: Letter,
): Promise<Blob> {
  const shown = await readPaper(sql, kind, id)
  const logo = await ownLogo(sql, backend, shown.seller?.logo_url || shown.workspace.brand_logo_url)
  return invoicePdf(shown, letter, logo)
}

/** The invoice, or what is credited of one, as a file that its customer can keep. */
async function invoicePdf(
  invoice: ShownInvoice,
  { t, language, tag, money, day }: Letter,
  logo_url: string | undefined,
): Promise<Blob> {
  const say = (word: string) => paperWord(word, t)
  const { paper, seller, workspace, corrected_at } = invoice
  const isCredit = paper.type === 'credit_note'
  const kind = say(isCredit ? 'Credit note' : 'Invoice')
  const details = companyDetailsOf(seller && !seller.is_primary ? mapCompanyEntityToDetails(seller) : invoice.details)
  const company = {
    ...details,
    legal_name: details.legal_name || seller?.legal_name || seller?.entity_name,
    address_line_1: written(details.address_line1, details.address_line2).join(', '),
    city: written(details.postal_code, details.city).join(' '),
    postal_code: '',
    country: regionName(details.country, language),
  }
  const currency = paper.currency ?? 'USD'
  const write = (amount: number | null) => money(amount ?? 0, currency)

  const pdf = await createPdf({ title: `${kind} ${paper.number ?? ''}`, readFile: readPublicFile })
  const branding = { logo_url, primary_color: workspace.color, company_name: company.legal_name || workspace.name }
  const title = { title: kind, subtitle: paper.number ?? undefined }
  let y = await drawBrandedPdfHeader(pdf, { branding, company, ...title })
  const { margin, width } = pdf
  const half = (width - 2 * margin) / 2
  const [ofCompany, ofContact] = [
    jsonObject(paper.company?.address ?? null),
    jsonObject(paper.contact?.address ?? null),
  ]
  // New companies begin with a country alone, and no letter arrives there.
  const isPlace = ({ street, city, postal_code }: JsonObject) => written(street, city, postal_code).length > 0
  const isOfContact = !isPlace(ofCompany) && !paper.company?.headquarters && (isPlace(ofContact) || !ofCompany.country)
  const place = isOfContact ? ofContact : ofCompany
  const town = written(place.postal_code, place.city).join(' ')
  const customer = written(
    paper.company?.name,
    paper.contact?.full_name,
    ...written(place.street, town, place.country && regionName(place.country, language)),
    ...(town ? [] : written(paper.company?.headquarters)),
    paper.company?.tax_id && `${say('VAT')} ${paper.company.tax_id}`,
  )
  const below = await pdf.text(customer.join('\n'), margin, y, { width: half })
  const facts = [
    paper.invoice_number && t('letters:paper.ofInvoice', 'For invoice {{number}}', { number: paper.invoice_number }),
    paper.issue_date && `${say('Issued')}: ${day(paper.issue_date)}`,
    paper.until && `${say('Due')}: ${day(paper.until)}`,
    corrected_at && t('letters:paper.corrected', 'Corrected: {{day}}', { day: day(corrected_at) }),
  ].filter(Boolean)
  const beside = await pdf.text(facts.join('\n'), margin + half, y, { width: half, align: 'end' })
  y = Math.max(below, beside) + 4
  if (paper.reason) y = (await pdf.text(paper.reason, margin, y, { size: 10, width: 2 * half })) + 1
  if (paper.title) y = (await pdf.text(paper.title, margin, y, { bold: true, size: 11, width: 2 * half })) + 1

  const lines = (Array.isArray(paper.items) ? paper.items : []).map((item) => {
    const line = jsonObject(item ?? null)
    const { name, description, quantity, unit_price, amount } = line
    const [count, price] = [Number(quantity ?? 1), Number(unit_price ?? 0)]
    const cells = [
      lineWords(written(name, description).join(', '), line, write, t),
      count.toLocaleString(tag),
      write(price),
    ]
    return [...cells, write(Number(amount ?? count * price))]
  })
  const columns = [
    { title: say('Description'), share: 3 },
    { title: say('Quantity'), align: 'end' as const, share: 0.8 },
    { title: say('Unit price'), align: 'end' as const },
    { title: say('Amount'), align: 'end' as const },
  ]
  y = (await pdf.table(columns, lines, y)) + 6
  const end = say(isCredit ? 'Credited in all' : 'Amount due')
  const sums: [string, number | null | undefined][] = [
    [say('Subtotal'), paper.subtotal],
    [say('Discount'), paper.discount && -paper.discount],
    ...taxesOf(paper).map(({ rate, tax, net }): [string, number] => [
      net === undefined
        ? t('letters:paper.taxOf', 'Tax {{rate}}%', { rate })
        : t('letters:paper.taxOfNet', 'Tax {{rate}}% of {{net}}', { rate, net: write(net) }),
      tax,
    ]),
    [say('Total'), isCredit ? null : paper.total],
    [say('Paid'), paper.paid && -paper.paid],
    [say('Credited'), paper.credit && -paper.credit],
    [end, isCredit ? paper.total : invoice.status === 'paid' ? 0 : paper.due],
  ]
  const shown = sums.filter(([label, amount]) => amount || label === end)
  if (y + shown.length * 6 > pdf.bottom) {
    pdf.newPage()
    y = margin + 4
  }
  for (const [label, amount] of shown) {
    const look = { bold: label === end, size: 10 }
    // oxlint-disable-next-line no-await-in-loop -- one stands below the other
    await pdf.text(label, margin + half, y, look)
    // oxlint-disable-next-line no-await-in-loop
    await pdf.text(write(amount ?? 0), margin + half, y, { ...look, align: 'end', width: half - 1.5 })
    y += 6
  }
  const { bank_name, bank_account, bank_iban, bank_swift, bank_routing, bank_routing_name } = jsonObject(invoice.bank)
  const routing = bank_routing ? written(bank_routing_name, bank_routing).join(' ') : ''
  const account = written(bank_name, routing, bank_iban, bank_account, bank_swift).join(', ')
  const foot = belowPaper(
    { company, defaults: jsonObject(seller?.metadata ?? null).document_defaults },
    t,
    // The head has named it.
    'company.vat_number',
  )
  const rest = written(
    account && t('letters:paper.payTo', 'Pay to: {{account}}', { account }),
    paper.notes,
    paper.terms,
    ...foot,
  ).join('\n\n')
  if (rest) {
    const high = (await pdf.wrap(rest, 2 * half, { size: 9 })).length * pdf.lineHeight(9)
    if (y + 4 + high > pdf.bottom) {
      pdf.newPage()
      y = margin
    }
    await pdf.text(rest, margin, y + 4, { size: 9, color: '#505050', width: 2 * half })
  }
  return new Blob([new Uint8Array(await pdf.save())], { type: 'application/pdf' })
}
