import { text, type Text } from '~/packages/core/text'

/** A document that most companies need, with placeholders for their facts. In Markdown, in English as contracts and policies are kept. */
export type BusinessDocument = { id: string; name: Text; holds: Text; body: string }

const document = (id: string, name: string, holds: string, body: string): BusinessDocument => ({
  id,
  name: text(`docWizard:documents.${id}.name`, name),
  holds: text(`docWizard:documents.${id}.holds`, holds),
  body: body.trim(),
})

const contact = `Write to {{company.email}} or to {{company.name}}, {{company.address}}.`

export const businessDocuments: BusinessDocument[] = [
  document(
    'about',
    'Company overview',
    'Who you are, what you offer, whom you serve and how to reach you',
    `
{{business.description}}
## What we offer
{{business.offer}}
## Whom we serve
{{business.customers}}
## How to reach us
- Address: {{company.address}}
- Email: {{company.email}}
- Phone: {{company.phone}}
- Website: {{company.website}}`,
  ),
  document(
    'privacy',
    'Privacy notice',
    'Which data you collect, why, how long you keep it, and the rights of people',
    `
{{company.name}} is responsible for the personal data described here. Last changed on {{date.today}}.
## What we collect
- What you give us: your name, how to reach you, and what you order or ask
- What arises when you use our website: pages you open, and the kind of device
- What the law asks us to keep, such as invoices
## Why we use it
We use it to answer you, to deliver what you order, to send what you have asked for, and to keep our books. We rest on your consent, on our contract with you, or on the law.
## Whom we share it with
Only with those who help us to do this, such as payment and delivery services, and with authorities where the law asks for it. We never sell it.
## How long we keep it
As long as we need it for these purposes, and then as long as the law asks for.
## Your rights
You may see your data, have it corrected or deleted, take it with you, object to its use, and withdraw your consent at any time. You may also complain to your data protection authority.
## How to reach us
${contact}
{{business.rules}}`,
  ),
  document(
    'terms',
    'Terms of service',
    'What people agree to when they work with you: services, payment, liability',
    `
These terms hold between {{company.name}} and everybody who uses its services. Last changed on {{date.today}}.
## Our services
{{business.offer}}
## Prices and payment
{{business.pricing}} Invoices are due within 14 days unless we have agreed something else.
## What we ask of you
Give us what we need to do our work, and use what you get from us within the law.
## Changes and cancellation
Either side may end an agreement in writing. What was delivered until then is paid.
## Liability
We answer for damage that we cause by intent or gross negligence. For other damage we answer up to the price of the service concerned, as far as the law allows that.
## Law
The law of {{business.country}} applies.
## Questions
${contact}`,
  ),
  document(
    'sales',
    'Terms of sale',
    'Orders, prices, delivery and when goods change hands',
    `
These terms hold for goods that {{company.name}} sells. Last changed on {{date.today}}.
## Orders
An order is binding once we have confirmed it in writing.
## Prices
{{business.pricing}} Taxes and delivery are named before you order.
## Delivery
We name a time for delivery with each order, and tell you if it changes. The risk passes to you when you receive the goods.
## Ownership
Goods stay ours until they are paid.
## Defects
Tell us of a defect within 14 days after you could see it. We repair the goods, replace them, or give your money back.
## Questions
${contact}`,
  ),
  document(
    'returns',
    'Returns and refunds',
    'How customers send something back, and when they get their money',
    `
You may return goods from {{company.name}} within 14 days after you have received them.
## How it works
- Write to {{company.email}} with the number of your order
- Pack the goods so that they arrive whole
- Send them to {{company.address}}
## Your money
You get it back within 14 days after the goods have arrived, in the way in which you paid.
## What we cannot take back
Goods that were made for you, and those that were used or damaged.`,
  ),
  document(
    'handbook',
    'Employee handbook',
    'Working time, leave, pay, how you treat each other, and whom to ask',
    `
Welcome to {{company.name}}. This handbook says how we work together.
## Who we are
{{business.description}}
## Working time
Your contract names your hours. Write them down the same day, and tell your manager if they become too many.
## Leave and illness
Ask for leave as early as you can. If you are ill, tell your manager before your day begins.
## Pay
Pay arrives once a month. Ask if something on your payslip is unclear.
## How we treat each other
We speak openly and kindly. Nobody is treated worse for who they are. Tell your manager, or somebody you trust, if that happens.
## Equipment and data
Keep passwords to yourself, lock your screen, and take company data nowhere else.
## Questions
${contact}`,
  ),
  document(
    'conduct',
    'Code of conduct',
    'Gifts, conflicts of interest, fair dealing, and speaking up',
    `
Everybody who works for {{company.name}} keeps to these rules.
## We deal fairly
We promise what we can keep, and say what something costs.
## We take no advantage
We take no gifts that could change a decision, and tell our manager where our own interests are touched.
## We keep the law
{{business.rules}}
## We speak up
Whoever sees something wrong says so. Nobody is worse off for that.`,
  ),
  document(
    'safety',
    'Health and safety policy',
    'Who is responsible, how you prevent accidents, and what to do in one',
    `
{{company.name}} wants everybody to come home safe.
## Who is responsible
The management sees to safe places, tools and training. Everybody uses them, and says what is unsafe.
## Before work
- Know the risks of your task
- Wear what protects you
- Keep ways and exits free
## In an accident
- Stop the work and help
- Call the emergency number
- Report it the same day, also when nobody was hurt`,
  ),
]

export type DocumentPackage = { id: string; name: Text; holds: Text; documents: string[] }

export const documentPackages: DocumentPackage[] = [
  {
    id: 'start',
    name: text('docWizard:packages.start', 'Start'),
    holds: text('docWizard:packages.startText', 'What every company shows to the world'),
    documents: ['about', 'privacy', 'terms'],
  },
  {
    id: 'trade',
    name: text('docWizard:packages.trade', 'Trade'),
    holds: text('docWizard:packages.tradeText', 'For those who sell goods, too'),
    documents: ['about', 'privacy', 'terms', 'sales', 'returns'],
  },
  {
    id: 'employer',
    name: text('docWizard:packages.employer', 'Employer'),
    holds: text('docWizard:packages.employerText', 'For those who have people, too'),
    documents: ['about', 'privacy', 'terms', 'handbook', 'conduct', 'safety'],
  },
]

export type BusinessFacts = {
  description: string
  offer: string
  customers: string
  pricing: string
  country: string
  rules: string
}

/** Puts what is known of the business into a document. What nobody knows stays visible in brackets. */
export function fillBusinessFacts(body: string, facts: BusinessFacts): string {
  const values: Record<string, string> = {
    'business.description': facts.description || '[What the company does]',
    'business.offer': facts.offer || '[What we offer]',
    'business.customers': facts.customers || '[Our customers]',
    'business.pricing': facts.pricing || 'Prices are named in our quotes.',
    'business.country': facts.country || '[Country]',
    'business.rules': facts.rules,
  }
  return body.replace(/\{\{(business\.\w+)\}\}/g, (whole, name: string) => values[name] ?? whole).trim()
}

/** Markdown as blocks of a page. */
export function blocksOfText(body: string): { block_type: string; content: { text: string } }[] {
  const kinds: [RegExp, string][] = [
    [/^### /, 'heading3'],
    [/^## /, 'heading2'],
    [/^# /, 'heading1'],
    [/^[-*] /, 'bullet_list'],
    [/^\d+\. /, 'numbered_list'],
  ]
  return body
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .map((line) => {
      const [start, block_type] = kinds.find(([form]) => form.test(line)) ?? [/^/, 'paragraph']
      return { block_type, content: { text: line.replace(start, '').replaceAll('**', '') } }
    })
}
