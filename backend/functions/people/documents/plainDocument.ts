import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { Letter } from '~/packages/core/languages/letterIn'
import type { HrDocumentType } from '~/packages/core/people/hrDocuments'

type Wish = { company: string; address: string; jurisdiction: string; prompt?: string }
type Section = [heading: string, text: string]

/** What differs from person to person stays a gap. */
const gaps =
  'company_legal_name company_address governing_law employee_name employee_address start_date job_title department manager_name salary notice_period'
const open = Object.fromEntries(gaps.split(' ').map((name) => [name, `{{${name}}}`]))

type Values = Record<string, string>
const parties = ({ t }: Letter, values: Values): Section => [
  t('hrSetup:plain.parties', 'Parties'),
  t(
    'hrSetup:plain.between',
    'Between {{company_legal_name}}, {{company_address}}, and {{employee_name}}, {{employee_address}}.',
    values,
  ),
]
const pay = ({ t }: Letter, values: Values): Section => [
  t('hrSetup:plain.pay', 'Pay'),
  t('hrSetup:plain.salary', '{{salary}}, before tax.', values),
]
const law = ({ t }: Letter, values: Values) => t('hrSetup:plain.law', 'The law of {{governing_law}} applies.', values)

const documents: Record<HrDocumentType, (letter: Letter, values: Values) => [title: string, ...Section[]]> = {
  employment_contract: (letter, values) => {
    const { t } = letter
    return [
      t('hrSetup:plain.contract', 'Employment contract'),
      parties(letter, values),
      [
        t('hrSetup:plain.work', 'Work'),
        t(
          'hrSetup:plain.begins',
          '{{employee_name}} begins on {{start_date}} as {{job_title}} in {{department}}, and reports to {{manager_name}}.',
          values,
        ),
      ],
      pay(letter, values),
      [
        t('hrSetup:plain.leave', 'Leave'),
        t('hrSetup:plain.leaveText', 'Leave follows the law and the leave policy of the company.'),
      ],
      [
        t('hrSetup:plain.end', 'End of employment'),
        `${t('hrSetup:plain.notice', 'The notice period for both sides is {{notice_period}}.', values)} ${law(letter, values)}`,
      ],
    ]
  },
  offer_letter: (letter, values) => {
    const { t } = letter
    return [
      t('hrSetup:plain.offer', 'Offer of employment'),
      [
        t('hrSetup:plain.dear', 'Dear {{employee_name}}', values),
        t(
          'hrSetup:plain.join',
          'We would like you to join {{company_legal_name}} as {{job_title}} from {{start_date}} on.',
          values,
        ),
      ],
      pay(letter, values),
      [
        t('hrSetup:plain.next', 'Next step'),
        t('hrSetup:plain.nextText', 'If you agree, sign this letter. The contract follows.'),
      ],
    ]
  },
  confidentiality: (letter, values) => {
    const { t } = letter
    return [
      t('hrSetup:plain.confidentiality', 'Confidentiality agreement'),
      parties(letter, values),
      [
        t('hrSetup:plain.secret', 'What stays confidential'),
        t(
          'hrSetup:plain.secretText',
          'All that is not public about the company, its customers, prices, recipes and plans.',
        ),
      ],
      [
        t('hrSetup:plain.howLong', 'How long'),
        `${t('hrSetup:plain.howLongText', 'This holds during the employment and for two years after it.')} ${law(letter, values)}`,
      ],
    ]
  },
  leave_policy: ({ t }) => [
    t('hrSetup:plain.leavePolicy', 'Leave policy'),
    [
      t('hrSetup:plain.asking', 'How to ask'),
      t('hrSetup:plain.askingText', 'Leave is asked for in My HR. The manager or HR answers.'),
    ],
    [
      t('hrSetup:plain.illness', 'Illness'),
      t(
        'hrSetup:plain.illnessText',
        'Whoever falls ill says so on the first day, and adds a medical certificate where one is needed.',
      ),
    ],
  ],
  remote_work: ({ t }) => [
    t('hrSetup:plain.remote', 'Home office policy'),
    [
      t('hrSetup:plain.agreeing', 'How days at home are agreed'),
      t('hrSetup:plain.agreeingText', 'Days at home are agreed with the manager.'),
    ],
    [
      t('hrSetup:plain.equipment', 'Equipment'),
      t('hrSetup:plain.equipmentText', 'Company data stays on company equipment.'),
    ],
  ],
  conduct: ({ t }) => [
    t('hrSetup:plain.conduct', 'Code of conduct'),
    [
      t('hrSetup:plain.respect', 'How we treat each other'),
      t('hrSetup:plain.respectText', 'With respect. Nobody is bullied, harassed or left out.'),
    ],
    [t('hrSetup:plain.gifts', 'Gifts'), t('hrSetup:plain.giftsText', 'Nobody takes gifts that could sway a decision.')],
    [
      t('hrSetup:plain.speakUp', 'Speaking up'),
      t(
        'hrSetup:plain.speakUpText',
        'Whoever sees something wrong tells their manager or HR, and has nothing to fear for it.',
      ),
    ],
  ],
}

/** A plain document from what is known of the company, where no AI writes one. */
export function plainDocument(type: HrDocumentType, wish: Wish, letter: Letter): string {
  const { company, address, jurisdiction, prompt } = wish
  const known = { company_legal_name: company, company_address: address, governing_law: jurisdiction }
  const [title, ...sections] = documents[type](letter, {
    ...open,
    ...Object.fromEntries(Object.entries(known).filter(([, value]) => value)),
  })
  const also: Section[] = prompt ? [[letter.t('hrSetup:plain.also', 'Also agreed'), prompt]] : []
  return [
    `<h1>${escapeMarkup(title)}</h1>`,
    ...[...sections, ...also].map(([heading, text]) => `<h2>${escapeMarkup(heading)}</h2><p>${escapeMarkup(text)}</p>`),
  ].join('\n')
}
