import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { HrDocumentType } from '~/packages/core/people/hrDocuments'

type Wish = { company: string; address: string; jurisdiction: string; prompt?: string }
type Section = [heading: string, text: string]

const between = 'Between {{company_legal_name}}, {{company_address}}, and {{employee_name}}, {{employee_address}}.'

const documents: Record<HrDocumentType, [title: string, ...Section[]]> = {
  employment_contract: [
    'Employment contract',
    ['Parties', between],
    [
      'Work',
      '{{employee_name}} begins on {{start_date}} as {{job_title}} in {{department}}, and reports to {{manager_name}}.',
    ],
    ['Pay', '{{salary}}, before tax.'],
    ['Leave', 'Leave follows the law and the leave policy of the company.'],
    ['End', 'The notice period for both sides is {{notice_period}}. The law of {{governing_law}} applies.'],
  ],
  offer_letter: [
    'Offer of employment',
    [
      'Dear {{employee_name}}',
      'We would like you to join {{company_legal_name}} as {{job_title}} from {{start_date}} on.',
    ],
    ['Pay', '{{salary}}, before tax.'],
    ['Next step', 'If you agree, sign this letter. The contract follows.'],
  ],
  confidentiality: [
    'Confidentiality agreement',
    ['Parties', between],
    ['What stays confidential', 'All that is not public about the company, its customers, prices, recipes and plans.'],
    ['How long', 'This holds during the employment and for two years after it. The law of {{governing_law}} applies.'],
  ],
  leave_policy: [
    'Leave policy',
    ['Asking', 'Leave is asked for in My HR. The manager or HR answers.'],
    ['Illness', 'Whoever falls ill says so on the first day, and adds a medical certificate where one is needed.'],
  ],
  remote_work: [
    'Home office policy',
    ['Agreeing', 'Days at home are agreed with the manager.'],
    ['Equipment', 'Company data stays on company equipment.'],
  ],
  conduct: [
    'Code of conduct',
    ['How we treat each other', 'With respect. Nobody is bullied, harassed or left out.'],
    ['Gifts', 'Nobody takes gifts that could sway a decision.'],
    ['Speaking up', 'Whoever sees something wrong tells their manager or HR, and has nothing to fear for it.'],
  ],
}

/** A plain document from what is known of the company, where no AI writes one. Names of people stay gaps to be filled. */
export function plainDocument(type: HrDocumentType, { company, address, jurisdiction, prompt }: Wish): string {
  const [title, ...sections] = documents[type]
  const known: Record<string, string> = {
    company_legal_name: company,
    company_address: address,
    governing_law: jurisdiction,
  }
  const fill = (text: string) => text.replaceAll(/\{\{(\w+)\}\}/g, (gap, name: string) => known[name] || gap)
  const all: Section[] = prompt ? [...sections, ['Also agreed', prompt]] : sections
  return [
    `<h1>${title}</h1>`,
    ...all.map(([heading, text]) => `<h2>${escapeMarkup(fill(heading))}</h2><p>${escapeMarkup(fill(text))}</p>`),
  ].join('\n')
}
