import { comma } from '~/packages/core/languages/comma'
import { samplesLeft, type SampleLeft } from '~/shared/builder/samplesLeft'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'
import { translations } from '~/packages/core/translations'
import { spamTriggers } from '~/packages/core/marketing/spamTriggers'

export type Severity = 'critical' | 'warning' | 'info'

export type Issue = {
  /** Which rule found it. */
  rule: string
  category: 'content' | 'structure' | 'technical' | 'images' | 'links' | 'metadata'
  severity: Severity
  title: string
  description: string
  suggestion: string
  /** The ids of the parts that it is about. */
  parts?: string[]
}

export type CheckedMail = {
  /** The mail as it is sent. */
  html: string
  /** The same, with the ids of its parts. */
  page: Document
  subject: string
}

const textOf = (page: Document): string => {
  const copy = page.body.cloneNode(true) as HTMLElement
  for (const element of copy.querySelectorAll('style, script')) element.remove()
  // Words of two lines are two words.
  for (const element of copy.querySelectorAll('p, td, th, div, h1, h2, h3, h4, li, br, a')) element.after(' ')
  return copy.textContent ?? ''
}
const idsOf = (elements: Iterable<Element>): string[] =>
  [...elements].map((element) => element.closest('[id]')?.id ?? '').filter(Boolean)
const literal = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

const leaving = /unsubscribe|opt[ -]out|manage preferences|email preferences/

function uppercase(text: string, page: Document): Issue[] {
  const letters = text.replace(/[^a-z]/gi, '')
  const share = letters.replace(/[^A-Z]/g, '').length / letters.length
  if (!(share > 0.2)) return []
  const loud = [...page.querySelectorAll('h1,h2,h3,h4,p,a,td,li,span')].filter(
    ({ children, textContent }) => children.length === 0 && /[A-Z]{4}/.test(textContent ?? ''),
  )
  return [
    {
      rule: 'uppercase',
      category: 'content',
      severity: 'warning',
      title: 'Excessive uppercase text',
      description: `${Math.round(share * 100)}% of alphabetic characters are uppercase. Spam filters flag emails that appear to be "shouting".`,
      suggestion: 'Use sentence case or title case instead of ALL CAPS for emphasis.',
      parts: idsOf(loud),
    },
  ]
}

/** What blocks brought and nobody has written. A link that leads nowhere keeps the mail from being sent. */
function checkSamples(page: Document): Issue[] {
  const left = samplesLeft(page)
  const found = (kind: SampleLeft['kind']) => left.filter((one) => one.kind === kind)
  const [links, words, pictures] = [found('link'), found('words'), found('picture')]
  const named = (all: SampleLeft[]) => [...new Set(all.map((one) => `“${one.words}”`))].slice(0, 3).join(comma())
  const issues: Issue[] = [
    {
      rule: 'empty link',
      category: 'links',
      severity: 'critical',
      title: `${links.length} link(s) lead nowhere`,
      description: `Nobody has said yet where these lead: ${named(links)}.`,
      suggestion: `Enter an address for ${named(links)}.`,
      parts: idsOf(links.map(({ element }) => element)),
    },
    {
      rule: 'sample words',
      category: 'content',
      severity: 'warning',
      title: `${words.length} sample text(s) left`,
      description: `These words came with a block: ${named(words)}.`,
      suggestion: `Write your own in place of ${named(words)}.`,
      parts: idsOf(words.map(({ element }) => element)),
    },
    {
      rule: 'sample pictures',
      category: 'images',
      severity: 'warning',
      title: `${pictures.length} grey picture(s) left`,
      description: 'Readers would see an empty place there.',
      suggestion: 'Choose a picture, or delete the place.',
      parts: idsOf(pictures.map(({ element }) => element)),
    },
  ]
  return issues.filter((_, at) => [links, words, pictures][at]!.length > 0)
}

/** What every mail program has. */
const everywhere = /^(arial|helvetica|georgia|verdana|tahoma|times|times new roman|courier|courier new|trebuchet ms)$/i
const anyOfKind = /^(serif|sans-serif|monospace|cursive|system-ui|-apple-system)$/i

/** Typefaces that some programs load, and others replace. */
function checkTypefaces(page: Document): Issue[] {
  const { t } = translations
  const replaced = new Map<string, string>()
  const parts: HTMLElement[] = []
  for (const element of page.querySelectorAll<HTMLElement>('[style*="font-family"]')) {
    const [first = '', ...others] = fontFamiliesOf(element.style.fontFamily.replaceAll('"', "'")) ?? []
    if (!first || everywhere.test(first) || anyOfKind.test(first)) continue
    replaced.set(first, others.find((name) => everywhere.test(name)) ?? '')
    parts.push(element)
  }
  return [...replaced].map(([family, other]) => ({
    rule: `typeface ${family}`,
    category: 'content',
    severity: 'info',
    title: other
      ? t('newsletter:typefaces.other', 'Some mail programs show {{other}} instead of {{family}}', { family, other })
      : t('newsletter:typefaces.plain', 'Some mail programs show a plain font instead of {{family}}', { family }),
    description: t(
      'newsletter:typefaces.why',
      'Apple Mail and a few others load fonts. Gmail and Outlook show what the device has.',
    ),
    suggestion: t('newsletter:typefaces.advice', 'Make sure that the email looks good with both.'),
    parts: idsOf(parts.filter((element) => element.style.fontFamily.includes(family))).slice(0, 1),
  }))
}

/** What filters and mail programs punish. */
export function checkDeliverability({ html, page, subject }: CheckedMail): Issue[] {
  const text = textOf(page)
  const words = `${text} ${subject}`.toLowerCase()
  const issues = [...checkSamples(page), ...uppercase(text, page), ...checkTypefaces(page)]
  const add = (issue: Issue) => issues.push(issue)
  for (const phrase of spamTriggers)
    if (new RegExp(`\\b${literal(phrase)}\\b`).test(words))
      add({
        rule: `trigger ${phrase}`,
        category: 'content',
        severity: 'warning',
        title: `Spam trigger word detected: "${phrase}"`,
        description: `The phrase "${phrase}" is commonly associated with spam and may trigger filters.`,
        suggestion: `Consider rephrasing to avoid the phrase "${phrase}".`,
      })
  const signs = text.match(/!{2,}|\?{2,}|\${2,}/g)?.length ?? 0
  if (signs > 0)
    add({
      rule: 'punctuation',
      category: 'content',
      severity: 'warning',
      title: 'Excessive punctuation',
      description: `Found ${signs} instance(s) of repeated punctuation (!!!, ???, $$$). This is a common spam indicator.`,
      suggestion: 'Use single punctuation marks instead of repeated ones.',
    })
  const links = [...page.querySelectorAll('a[href]')]
  const canLeave =
    leaving.test(text.toLowerCase()) ||
    links.some((link) => (link.getAttribute('href') ?? '').toLowerCase().includes('unsubscribe'))
  if (!canLeave)
    add({
      rule: 'unsubscribe',
      category: 'content',
      severity: 'critical',
      title: 'Missing unsubscribe link',
      description:
        'No unsubscribe link or opt-out mechanism was detected. This is required by CAN-SPAM, GDPR, and most anti-spam regulations.',
      suggestion: 'Add a visible unsubscribe link, typically in the email footer.',
    })
  const images = [...page.querySelectorAll('img')]
  const share = (images.length * 200) / (images.length * 200 + text.replace(/\s/g, '').length)
  if (images.length > 0 && share > 0.6)
    add({
      rule: 'images',
      category: 'structure',
      severity: 'warning',
      title: 'High image-to-text ratio',
      description: `The email appears to be approximately ${Math.round(share * 100)}% images. Spam filters prefer a balanced mix of text and images.`,
      suggestion: 'Add more text content or reduce the number of images to improve the text-to-image ratio.',
      parts: idsOf(images),
    })
  if (links.length > 15)
    add({
      rule: 'links',
      category: 'structure',
      severity: 'warning',
      title: 'Too many links',
      description: `The email contains ${links.length} links. Emails with excessive links are more likely to be flagged as spam.`,
      suggestion: 'Reduce the number of links to 15 or fewer. Focus on the most important calls to action.',
    })
  if (!page.title.trim())
    add({
      rule: 'title',
      category: 'technical',
      severity: 'info',
      title: 'Missing <title> tag',
      description:
        'The email HTML does not contain a <title> tag. While not critical, some email clients display the title in tabs or previews.',
      suggestion: 'Add a descriptive <title> tag to the <head> section of your email.',
    })
  const nameless = images.filter(({ alt }) => !alt.trim())
  if (nameless.length > 0)
    add({
      rule: 'alt',
      category: 'technical',
      severity: 'warning',
      title: `${nameless.length} image(s) missing alt text`,
      description: `Found ${nameless.length} image(s) without an alt attribute. This hurts accessibility and can trigger spam filters.`,
      suggestion: 'Add descriptive alt text to all images. Use alt="" for purely decorative images.',
      parts: idsOf(nameless),
    })
  const size = new TextEncoder().encode(html).length / 1024
  if (size > 100)
    add({
      rule: 'size',
      category: 'technical',
      severity: 'warning',
      title: 'Very large HTML email',
      description: `The email HTML is approximately ${Math.round(size)} KB. Emails larger than 100 KB may be clipped by email clients or flagged by filters.`,
      suggestion: 'Reduce the email size by compressing images, removing unnecessary HTML, or simplifying the layout.',
    })
  return issues
}

export type Rating = 'good' | 'needs-improvement' | 'poor'

export function ratingOf(issues: Issue[]): Rating {
  if (issues.some(({ severity }) => severity === 'critical')) return 'poor'
  return issues.some(({ severity }) => severity === 'warning') ? 'needs-improvement' : 'good'
}

const order: Severity[] = ['critical', 'warning', 'info']
export const worstFirst = (issues: Issue[]): Issue[] =>
  issues.toSorted((one, other) => order.indexOf(one.severity) - order.indexOf(other.severity))

export { idsOf }
