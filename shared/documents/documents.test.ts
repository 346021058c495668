// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { nestTexts, registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { buildBrandStyleBlock, paletteToBrandColors, resolveBrandStyle } from './brandStyle'
import { resolveBrandingSource } from './brandingSource'
import { paperOfPage } from './documentPage'
import { documentTypeKeys } from './documentTypes'
import { documentValues, type DocumentRecords } from './documentValues'
import { drawDocument, drawPrintablePage } from './drawDocument'
import { renderBrandedTemplate, renderItemsTable } from './renderBrandedTemplate'
import { filterTemplateSetsByStyle, findTemplateSet, templateOf, templateSets, templatesOf } from './templateSets'

const plain = { injectBrandStyle: false }
const cups = [{ name: 'Cup', quantity: 2, unit_price: 50 }]

it.each([
  ['a value', '{{company.name}}', 'Halden'],
  ['none', 'a{{company.fax}}b', 'ab'],
  ['conditions within each other', '{{#if company.name}}x{{#if company.fax}}y{{/if}}z{{/if}}', 'xz'],
  [
    'a loop over several lines',
    '{{#items}}\n{{name}} {{quantity}} {{rate}} {{total}} {{company.name}}{{/items}}',
    '\nCup 2 $50.00 $100.00 Halden',
  ],
  ['a field that an entry lacks', '{{#items}}{{#if description}}!{{/if}}{{/items}}', ''],
  ['points as texts and records', '{{#agenda}}<li>{{this}}</li>{{/agenda}}', '<li>One</li><li>Two</li>'],
  ['a block without an end', '{{#if company.name}}still here', 'still here'],
  ['braces in a value', '{{company.odd}}', '&#123;&#123;size&#125;&#125; &lt;b&gt;'],
  ['an attribute', '<p title="{{company.quote}}">', '<p title="&quot; onclick=&quot;x">'],
  ['a link that would run', '<a href="{{company.script}}">', '<a href="">'],
  ['a picture from a script', '<img src="{{company.script}}">', '<img src="">'],
  ['a style', '<p style="color:{{brand.color}};width:{{company.css}}">', '<p style="color:#33483f;width:">'],
])('fills %s', (_, template, expected) => {
  const company = {
    name: 'Halden',
    odd: '{{size}} <b>',
    quote: '" onclick="x',
    script: 'javascript:alert(1)',
    css: '1px;background:url(x)',
  }
  const context = { company, items: cups, agenda: ['One', { title: 'Two' }], branding: { primary_color: '#33483f' } }
  expect(renderBrandedTemplate(template, context, plain)).toBe(expected)
})

it('leaves a placeholder without a value as written where that is wanted', () => {
  expect(renderBrandedTemplate('{{a.b}}', {}, { ...plain, stripUnresolved: false })).toBe('{{a.b}}')
  expect(renderItemsTable([], 'EUR')).toBe('<p>No items added.</p>')
})

it('lets only colours and names of typefaces into the style sheet', () => {
  const style = resolveBrandStyle({ primary_color: 'red}</style><script>', font_family: 'x;}' }, 'nowhere')
  expect(style).toMatchObject({ styleId: 'modern', colors: { primary: '#4f46e5', accent: '#6366f1' } })
  expect(buildBrandStyleBlock(style)).toContain("--brand-font-body:'Plus Jakarta Sans',system-ui")
  expect(buildBrandStyleBlock(style)).toMatch(/^<style>@import url\("[^"]+"\);\.zorvex-doc\{--brand-primary:#4f46e5;/)
  const yellow = buildBrandStyleBlock(resolveBrandStyle({ primary_color: '#fad228', secondary_color: '#fad228' }))
  expect(yellow).toMatch(/--brand-primary:#[5-9].*--brand-secondary:#[5-b]/)
  const own = resolveBrandStyle({ primary_color: '#33483F', font_family: 'Golos Text' }, 'classic')
  expect(own).toMatchObject({ colors: { accent: '#33483f' }, fonts: { heading: 'Golos Text' } })
})

it('takes the colours of a palette by role, then by place', () => {
  const colors = [{ hex: '#111111', type: 'gradient' }, { hex: '#222222' }, { hex: '#333333', role: 'Primary' }]
  expect(paletteToBrandColors(colors)).toEqual({ primary_color: '#333333', secondary_color: '#222222' })
})

it('draws with the brand kit of a legal entity only where the kit is stored', () => {
  const workspace = { logo_url: '/ours.png', fonts: { body: 'Sora' } }
  expect(resolveBrandingSource({ brand_kit_id: 'kit' }, workspace)).toMatchObject({ source: 'workspace' })
  const metadata = { brand_branding: { primary_color: '#111111' }, brand_kit_name: 'Shop' }
  expect(resolveBrandingSource({ brand_kit_id: 'kit', metadata }, workspace)).toEqual({
    branding: { primary_color: '#111111', logo_url: '/ours.png' },
    brandKitId: 'kit',
    brandKitName: 'Shop',
    source: 'kit',
  })
})

it('keeps the content of a document in every style, and offers styles by their family', () => {
  const sets = templateSets.map(templatesOf)
  expect(sets.every((templates) => templates.map((one) => one.documentType).join() === documentTypeKeys.join())).toBe(
    true,
  )
  const bodies = sets.map((templates) => templates[2]!.html.split('<div class="zorvex-doc ')[1]!.replace(/^.*\n/, ''))
  expect(new Set(bodies).size).toBe(1)
  expect(filterTemplateSetsByStyle('classic').map((set) => set.id)).toEqual(['executive', 'classic'])
  expect(filterTemplateSetsByStyle('other')).toEqual([])
})

const records: DocumentRecords = {
  type: 'invoice',
  branding: { company_name: 'Halden Ceramics' },
  customer: { name: 'Aska' },
  document: { number: '7', date: '2026-05-14' },
  items: [{ description: '{{size}} <b>', quantity: 2, unit_price: 4, amount: 8 }],
  money: { subtotal: 8, tax: 0, tax_rate: 25, total: 8 },
  currency: 'EUR',
  today: '2026-05-14',
}

it.each(documentTypeKeys)('draws a %s from few values without gaps or braces', (type) => {
  const html = renderBrandedTemplate(
    templateOf(findTemplateSet('modern')!, type).html,
    documentValues({ ...records, type }),
  )
  const page = new DOMParser().parseFromString(html.replace(/<style>[\s\S]*?<\/style>/g, ''), 'text/html')
  const text = page.body.textContent ?? ''
  expect(text).toContain('Halden Ceramics')
  expect(text.replace('{{size}}', '')).not.toMatch(/[{}]|undefined|null|VAT|Tax/)
  expect(page.querySelector('img')).toBeNull()
  const written = [...page.querySelectorAll('.value, .doc-title, .sign-sub')].map((part) => part.textContent)
  expect(written).not.toContain('')
  if (page.querySelector('.items')) expect(text).toContain('{{size}} <b>')
})

it.each([
  ['invoice', 'Halden CeramicsReg. no. 912'],
  ['quote', 'Halden CeramicsKiln Road 1·Reg. no. 912·VAT NO912'],
] as const)('names on each %s who sends it, and nothing twice', (type, end) => {
  const company = { address_line1: 'Kiln Road 1', registration_number: '912', vat_number: 'NO912' }
  const html = renderBrandedTemplate(
    templateOf(findTemplateSet('modern')!, type).html,
    documentValues({ ...records, type, company, defaults: { footer_text: 'Thank you' } }),
  )
  const foot = new DOMParser().parseFromString(html, 'text/html').querySelector('footer')
  expect(foot?.textContent.replace(/Ceramics·/, 'Ceramics')).toBe(`${end}Thank you`)
})

it('calls the number of a company as its own country does, whoever reads the paper', () => {
  const company = { registration_number: '924', country: 'NO' }
  const draw = (country: string) =>
    renderBrandedTemplate(
      templateOf(findTemplateSet('modern')!, 'quote').html,
      documentValues({ ...records, type: 'quote', company: { ...company, country }, language: 'da' }),
    )
  expect(draw('NO')).toContain('Org.nr. 924')
  expect(draw('DK')).toContain('CVR-nr. 924')
  expect(draw('GB')).toContain('Reg. no. 924')
})

it.each([
  ['en', { address: { country: 'IN' }, tax_id: '29AAGCB7383J1Z4' }, 'GSTIN 29AAGCB7383J1Z4'],
  ['en', { tax_id: '29AAGCB7383J1Z4' }, 'GSTIN 29AAGCB7383J1Z4'],
  ['en', { tax_id: 'DE123456789' }, 'VAT DE123456789'],
  ['es', { address: { country: 'MX' }, tax_id: 'SER010203AB1' }, 'RFC SER010203AB1'],
  ['en', { address: { country: 'MX' }, tax_id: 'SER010203AB1' }, 'VAT SER010203AB1'],
])('calls the tax number of a customer as its reader of %s knows it: %o', (language, customer, line) => {
  const company = { vat_number: '27AAPFU0939F1ZV', country: 'IN' }
  const html = renderBrandedTemplate(
    templateOf(findTemplateSet('modern')!, 'quote').html,
    documentValues({ ...records, type: 'quote', company, customer: { name: 'Kiln', ...customer }, language }),
  )
  expect(html).toContain(line)
  expect(html).toContain('GSTIN 27AAPFU0939F1ZV')
})

it('calls the tax numbers of Switzerland in German as people do there', () => {
  registerTranslationBundle('de', 'letters', nestTexts({ 'paper.vat': 'USt-IdNr.', 'paper.vatSwiss': 'MWST-Nr.' }))
  const company = { vat_number: 'CHE-123.456.789', country: 'CH' }
  const customer = { name: 'Kiln', tax_id: 'DE123456789' }
  const html = renderBrandedTemplate(
    templateOf(findTemplateSet('modern')!, 'quote').html,
    documentValues({ ...records, type: 'quote', company, customer, language: 'de' }),
  )
  expect(html).toContain('MWST-Nr. CHE-123.456.789')
  expect(html).toContain('USt-IdNr. DE123456789')
})

it('says the terms that the settings propose in the language of the reader, and leaves what a company has worded', () => {
  const texts = { 'paper.withinDays': 'Binnen {{days}} Tagen', 'paper.lateInterest': 'Mit Verzugszinsen' }
  registerTranslationBundle('de', 'letters', nestTexts(texts))
  const document = {
    payment_terms: 'Payment within 30 days',
    disclaimer: 'Late payments bear interest as the law allows.',
    terms: 'Payment within 30 days, by bank',
  }
  const defaults = { legal_disclaimer: document.disclaimer }
  expect(documentValues({ ...records, document, defaults, language: 'de' })).toMatchObject({
    document: { payment_terms: 'Binnen 30 Tagen', disclaimer: 'Mit Verzugszinsen', terms: document.terms },
    defaults: { payment_terms: 'Binnen 30 Tagen', legal_disclaimer: 'Mit Verzugszinsen' },
  })
})

it('says of each tax rate to what it is added, after the discount', () => {
  const items = [
    { name: 'Chair', amount: 100 },
    { name: 'Jam', amount: 300, tax_rate: 15 },
  ]
  const money = { subtotal: 400, discount: 40, tax: 63, tax_rate: 25, total: 423 }
  const html = renderBrandedTemplate(
    templateOf(findTemplateSet('modern')!, 'invoice').html,
    documentValues({ ...records, items, money }),
  )
  expect(html.replace(/<[^>]+>/g, ' ').replace(/ +/g, ' ')).toContain(
    'Tax (25% of €90.00) €22.50 Tax (15% of €270.00) €40.50',
  )
  const inDanish = { ...records, items, money, language: 'da' }
  const bar = '<i style="width:{{pricing.tax_rate}}%">{{pricing.tax_rate}}%</i>'
  expect(renderBrandedTemplate(bar, documentValues({ ...inDanish, items: [] }), plain)).toBe(
    '<i style="width:25%">25\u00a0%</i>',
  )
})

it.each([
  ['of every paper', templateOf(findTemplateSet('modern')!, 'invoice').html],
  ['that somebody has written', '{{#taxes}}<p><b>VAT</b> <i>{{tax}}</i></p>{{/taxes}} Total {{pricing.total}}'],
])('calls taxes as their company does, in a template %s', (_, template) => {
  const taxes = [
    { name: 'TPS', rate: 5, number: '123 RT0001' },
    { name: 'TVQ', rate: 9.975 },
  ]
  const items = [{ name: 'Chair', amount: 1394.4, taxes }]
  const money = { subtotal: 1394.4, tax: 208.81, tax_rate: 14.975, total: 1603.21 }
  const html = renderBrandedTemplate(template, documentValues({ ...records, items, money, currency: 'CAD' }), plain)
  expect(html.replace(/<[^>]+>/g, ' ').replace(/ +/g, ' ')).toMatch(
    /TPS 5% \(123 RT0001\) \S*69.72 TVQ 9.975% \S*139.09 Total/,
  )
})

it('speaks the language of its reader, but for what people have written', () => {
  const words = {
    'paper.billTo': 'Faktura til',
    'paper.due': 'Forfall',
    'paper.of': 'av',
    'line.discount': '{{discount}} % rabatt',
    'paper.dearName': 'Hei {{name}}!',
  }
  registerTranslationBundle('no', 'letters', nestTexts(words))
  const template =
    '<style>.a{color:red}</style><p class="Due">Bill to</p><b>{{contact.name}}</b><i>Due {{document.due_date}}</i> of {{pricing.total}} {{#items}}{{name}}: {{description}}{{/items}}<p>Dear {{contact.name}},</p>'
  const items = [{ name: 'Due', discount_pct: 10, quantity: 1, unit_price: 4 }]
  const own = { ...records, items, customer: { name: 'Due' }, document: { due_date: '2026-05-14' }, language: 'no' }
  const drawn = renderBrandedTemplate(template, documentValues(own), plain)
  expect(drawn.replaceAll(/\s/g, ' ')).toBe(
    '<style>.a{color:red}</style><p class="Due">Faktura til</p><b>Due</b><i>Forfall 14. mai 2026</i> av 8,00 € Due: 10 % rabatt<p>Hei Due!</p>',
  )
  expect(renderBrandedTemplate(template, documentValues({ ...own, type: 'contract' }), plain)).toContain('Bill to')
})

it('turns to the other side what is read from the right, but for numbers and names in other letters', () => {
  const template =
    '<p class="zorvex-doc" style="margin:1px 2px 3px auto;border-left:0;text-align:right">Days left: #{{document.number}}, {{contact.phone}}, −{{pricing.total}}</p>'
  const own = { ...records, document: { number: 'A-7' }, contact: { phone: '+47 22 33' }, language: 'he' }
  expect(renderBrandedTemplate(template, documentValues(own), plain).replaceAll(/[\u200e\u200f\u00a0]/g, '')).toContain(
    '<p lang="he" dir="rtl" class="zorvex-doc" style="margin:1px auto 3px 2px;border-right:0;text-align:left">Days left: <bdi>#A-7</bdi>, <bdi><bdi dir="ltr">+47 22 33</bdi></bdi>, <bdi>−8.00€</bdi></p>',
  )
})

it('addresses companies and people as Japanese papers do', () => {
  const template = '{{contact.company_name}}|{{contact.full_name}}'
  const draw = (more: object) => renderBrandedTemplate(template, documentValues({ ...records, ...more }), plain)
  const customer = { name: '株式会社みどり' }
  expect(draw({ customer, language: 'ja' })).toBe('|株式会社みどり 御中')
  expect(draw({ customer, contact: { full_name: '山田 花子' }, language: 'ja' })).toBe('株式会社みどり|山田 花子 様')
  expect(draw({ customer, language: 'en' })).toBe('|株式会社みどり')
  // A mail of the company itself made this contact.
  expect(draw({ customer, contact: { full_name: customer.name }, language: 'ja' })).toBe('|株式会社みどり 御中')
})

it('says on an order form where the goods go, as whoever ordered wrote it', () => {
  const document = { ...records.document, delivery_address: '12 Mill Lane\nLeeds' }
  const html = drawPrintablePage({ ...records, type: 'order_form', document })
  const [address] = new DOMParser().parseFromString(html, 'text/html').querySelectorAll('.prose')
  expect(address?.innerHTML).toMatch(/^12 Mill Lane(<br>|\n)Leeds$/)
})

it.each([false, true])('has no lines to sign on where an order is settled: %s', (isSettled) => {
  const page = document.createElement('div')
  page.innerHTML = drawDocument({ ...records, type: 'order_form', isSettled })
  document.body.append(page)
  const lines = page.querySelector('.signatures')
  expect(lines && getComputedStyle(lines).display === 'none').toBe(isSettled)
  page.remove()
})

it('answers older templates too', () => {
  const template = '{{brand.logo}}|{{invoice.number}}|{{invoice.total}}|{{today.formatted}}|{{contact.full_name}}'
  const branding = { logo_url: 'https://halden.example/logo.png' }
  const [logo, ...rest] = renderBrandedTemplate(template, documentValues({ ...records, branding }), plain).split('|')
  expect(logo).toMatch(/^<img src="https:\/\/halden\.example\/logo\.png"/)
  expect(rest).toEqual(['7', '€8.00', '14 May 2026', 'Aska'])
  const ofNorway = documentValues({ ...records, company: { country: 'NO' } })
  expect(ofNorway).toMatchObject({ document: { date: '14 May 2026' } })
})

it.each([
  ['US', 'letter'],
  ['Mexiko', 'letter'],
  ['Norway', 'a4'],
  [null, 'a4'],
])('prints for a seller in %s on %s', (country, paper) => {
  expect(paperOfPage(drawPrintablePage({ ...records, company: { country } }))).toBe(paper)
})
