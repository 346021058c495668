/*
 * Helps to take answers about a company: it checks what was typed, fills known facts into options,
 * estimates how far the questions are, and translates between the names and values of rules. The
 * functions keep no state and work from their arguments and the fixed list of rules. A refused
 * answer comes back as a Text with its translation key, so the caller can show the reason in the
 * reader's language.
 */
import { isEmail } from '~/packages/core/people/isEmail'
import { text, type Text } from '~/packages/core/text'

export type InputType = 'url' | 'email' | 'number' | 'textarea' | 'text'

const message = (key: string, english: string): Text => text(`profile:answer.${key}`, english)

/** A website with a real host, whatever its ending; people leave out how it begins. */
export function websiteOf(typed: string): string | undefined {
  const words = typed.trim()
  // URL.parse gives null for what it cannot read, where the constructor would throw, so no catch
  // is needed.
  const url = URL.parse(/^https?:\/\//i.test(words) ? words : `https://${words}`)
  // The host needs a dot with something on both sides: 'halden' fails and 'halden.example' passes.
  // Blanks are looked for in the typed words, because parsing would encode one in the path and so
  // hide it.
  const hasHost = url && /^[^.\s]+(\.[^.\s]+)+$/.test(url.hostname) && !/\s/.test(words)
  return hasHost ? url.href.replace(/\/$/, '') : undefined
}

/** Why an answer cannot be taken; undefined where it can. */
export function validateAnswer(typed: string, type: InputType, isRequired = true): Text | undefined {
  const answer = typed.trim()
  // Blank input ends here, so the checks below never see an empty string. Number('') is 0 and
  // would pass as a valid number.
  if (!answer) return isRequired ? message('required', 'This field is required') : undefined
  if (type === 'url') {
    if (answer.length > 200) return message('longUrl', 'URL is too long')
    return websiteOf(answer) ? undefined : message('url', 'Please enter a valid URL')
  }
  if (type === 'email') return isEmail(answer) ? undefined : message('email', 'Please enter a valid email')
  if (type === 'number') {
    return Number.isNaN(Number(answer)) ? message('number', 'Please enter a valid number') : undefined
  }
  if (type === 'textarea') {
    return answer.length > 2000 ? message('longText', 'Please keep your answer under 2000 characters') : undefined
  }
  return answer.length > 200 ? message('long', 'Please keep your answer under 200 characters') : undefined
}

type Facts = {
  industry?: string
  primary_city?: string
  primary_location?: string
  company_name?: string
  country?: string
  business_type?: string
}

/** Options that name the company's own facts. One whose fact nobody knows is left out. */
export function fillQuestionOptions<Option extends { label: string }>(options: Option[], facts: Facts): Option[] {
  // Case does not matter, and the optional part lets '[city]' and '[City name]' both match. An
  // unknown or empty city falls back to the location.
  const values: [RegExp, string | undefined][] = [
    [/\[industry\]/gi, facts.industry],
    [/\[city(?:\s*name)?\]/gi, facts.primary_city || facts.primary_location],
    [/\[company(?:\s*name)?\]/gi, facts.company_name],
    [/\[country(?:\s*name)?\]/gi, facts.country],
    [/\[location\]/gi, facts.primary_location],
    [/\[business[_ ]?type\]/gi, facts.business_type],
  ]
  return options.flatMap((option) => {
    const filled = values.reduce((label, [place, value]) => label.replace(place, value ?? ''), option.label)
    // A missing fact was replaced by nothing, so the blanks around it are drawn together: ' alone'
    // becomes 'alone'.
    const label = filled.replaceAll(/\s{2,}/g, ' ').trim()
    // A bracketed word that is left over drops the option, as in 'Guests of [hotel]', and so does
    // a label of which nothing remains.
    return label && !/\[[a-z][a-z_ ]*\]/i.test(label) ? [{ ...option, label }] : []
  })
}

export type Progress = {
  company_name?: string
  industry?: string
  business_type?: string
  country?: string
  customer_type?: string
  services_offered?: string[]
  products_offered?: string[]
  pricing_model?: string
}

/** How far the questions are, by what is still missing. It reaches the end only with the last answer. */
export function estimateBrainProgress(answered: number, facts: Progress, cap = 95, isCompleted = false): number {
  if (isCompleted) return 100
  if (answered === 0) return 0
  // Six facts count. Industry and business type share one place, as do services and products, so
  // either of a pair is enough.
  const known = [
    facts.company_name,
    facts.industry || facts.business_type,
    facts.country,
    facts.customer_type,
    [...(facts.services_offered ?? []), ...(facts.products_offered ?? [])].length > 0,
    facts.pricing_model,
  ].filter(Boolean).length
  // The share of the answers given among those given and those still missing. With 4 facts known
  // after 3 answers that is 3 of 3 + 2, or 60. At least one counts as missing, so the share stays
  // below the whole even when all six are known, and cap limits it further.
  return Math.min(cap, Math.round((100 * answered) / (answered + Math.max(6 - known, 1))))
}

/** Rules that a company may have to keep, by the groups in which people look for them. */
export const complianceGroups: { name: Text; frameworks: [value: string, name: string][] }[] = [
  {
    name: text('profile:rules.privacy', 'Data Privacy'),
    frameworks: [
      ['gdpr', 'GDPR'],
      ['uk-gdpr', 'UK GDPR'],
      ['ccpa', 'CCPA'],
      ['lgpd', 'LGPD'],
      ['pipeda', 'PIPEDA'],
      ['pdpa', 'PDPA'],
      ['appi', 'APPI'],
    ],
  },
  {
    name: text('profile:rules.security', 'Security & Certifications'),
    frameworks: [
      ['soc2', 'SOC 2'],
      ['iso27001', 'ISO 27001'],
      ['pci-dss', 'PCI DSS'],
    ],
  },
  { name: text('profile:rules.health', 'Healthcare'), frameworks: [['hipaa', 'HIPAA']] },
  {
    name: text('profile:rules.finance', 'Financial'),
    frameworks: [
      ['sox', 'SOX'],
      ['aml-kyc', 'AML & KYC'],
    ],
  },
  {
    name: text('profile:rules.environment', 'Environmental & ESG'),
    frameworks: [
      ['csrd', 'CSRD'],
      ['cbam', 'CBAM'],
      ['eu-taxonomy', 'EU Taxonomy'],
    ],
  },
  {
    name: text('profile:rules.ai', 'AI & Technology'),
    frameworks: [
      ['eu-ai-act', 'EU AI Act'],
      ['dsa', 'DSA'],
      ['dma', 'DMA'],
    ],
  },
  {
    name: text('profile:rules.access', 'Accessibility'),
    frameworks: [
      ['wcag', 'WCAG'],
      ['eaa', 'European Accessibility Act'],
    ],
  },
  {
    name: text('profile:rules.trade', 'Industry Specific'),
    frameworks: [
      ['fda', 'FDA'],
      ['ce-marking', 'CE marking'],
    ],
  },
]

/**
 * Turns 'soc2' into 'SOC 2' and hands back a value that the list lacks. frameworkOf goes the other
 * way and takes either form, whatever its case: 'SOC 2' and 'Soc2' both give 'soc2'.
 */
export const frameworkName = (value: string): string =>
  complianceGroups.flatMap(({ frameworks }) => frameworks).find(([one]) => one === value)?.[1] ?? value

/** The rule that somebody means by a name; one that the list does not hold stays as it was typed. */
export const frameworkOf = (name: string): string =>
  complianceGroups
    .flatMap(({ frameworks }) => frameworks)
    .find(([value, one]) => [value, one.toLowerCase()].includes(name.toLowerCase()))?.[0] ?? name
