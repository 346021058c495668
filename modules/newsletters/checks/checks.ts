/*
 * Judges a mail before it is sent: what filters may punish, what is still a sample and which fonts
 * may be replaced. checkDeliverability() takes the plain text out of the page once, runs the
 * checks one after another and collects their findings as issues. ratingOf() and worstFirst() then
 * work on any list of issues, those of checkAccessibility() included. Parts are named by element
 * ids, so the page has to be the version that still carries them.
 */
import { comma } from '~/packages/core/languages/comma'
import { samplesLeft, type SampleLeft } from '~/shared/builder/samplesLeft'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'
import { translations } from '~/packages/core/translations'
import { spamTriggers } from '~/packages/core/marketing/spamTriggers'

export type Severity = 'critical' | 'warning' | 'info'

/**
 * The keys of mendings in mend.ts are names of rules, so a renamed rule loses its remedy unless
 * the key changes too.
 */
export type Issue = {
  /** Which rule found it. */
  rule: string
  category: 'content' | 'structure' | 'technical' | 'images' | 'links' | 'metadata'
  severity: Severity
  title: string
  description?: string
  /** What to do, or which words are meant. */
  suggestion?: string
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

/**
 * Works on a copy, because it takes elements out and puts spaces in, and the later checks still
 * search the page itself.
 */
const textOf = (page: Document): string => {
  const copy = page.body.cloneNode(true) as HTMLElement
  // Otherwise a class called .unsubscribe in a style sheet would pass for a way to leave.
  for (const element of copy.querySelectorAll('style, script')) element.remove()
  // Words of two lines are two words.
  for (const element of copy.querySelectorAll('p, td, th, div, h1, h2, h3, h4, li, br, a')) element.after(' ')
  return copy.textContent ?? ''
}
/**
 * Takes the nearest id, the element's own first. Elements without one are dropped, and two
 * elements inside the same part name it twice.
 */
const idsOf = (elements: Iterable<Element>): string[] =>
  [...elements].map((element) => element.closest('[id]')?.id ?? '').filter(Boolean)
const literal = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/**
 * Has no flag for case, so the text has to be lowered before it is tested.
 */
const leaving = /unsubscribe|opt[ -]out|manage preferences|email preferences/

/**
 * Weighs letters alone, without digits, signs and spaces. "COME AND SEE US" with a link "Leave"
 * has 13 capitals among 17 letters, about 0.76, and is reported.
 */
function uppercase(text: string, page: Document): Issue[] {
  const letters = text.replace(/\P{L}/gu, '')
  const share = letters.replace(/\P{Lu}/gu, '').length / letters.length
  // Turned round on purpose of NaN: without letters the share is 0 / 0, and share <= 0.2 would be
  // false and let the finding through.
  if (!(share > 0.2)) return []
  // Only elements without child elements and with four capitals in a row are named, so the finding
  // may come without parts.
  const loud = [...page.querySelectorAll('h1,h2,h3,h4,p,a,td,li,span')].filter(
    ({ children, textContent }) => children.length === 0 && /\p{Lu}{4}/u.test(textContent ?? ''),
  )
  return [
    {
      rule: 'uppercase',
      category: 'content',
      severity: 'warning',
      title: translations.t('newsletter:checks.capitals', 'Much of the text is in capital letters'),
      parts: idsOf(loud),
    },
  ]
}

/** What blocks brought and nobody has written. A link that leads nowhere keeps the mail from being sent. */
function checkSamples(page: Document): Issue[] {
  const { t } = translations
  const left = samplesLeft(page, true)
  // Makes one finding per kind or none. The suggestion quotes at most three different words, while
  // the parts cover all samples of that kind.
  const found = (kind: SampleLeft['kind'], issue: Pick<Issue, 'rule' | 'category' | 'severity' | 'title'>): Issue[] => {
    const all = left.filter((one) => one.kind === kind)
    if (all.length === 0) return []
    const named = [...new Set(all.map(({ words }) => words).filter(Boolean))].slice(0, 3)
    return [{ ...issue, suggestion: named.join(comma()), parts: idsOf(all.map(({ element }) => element)) }]
  }
  const [link, words, picture] = [
    t('builder:left.link', 'This link leads nowhere'),
    t('builder:left.words', 'Still a sample'),
    t('builder:left.picture', 'A gray image'),
  ]
  return [
    ...found('link', { rule: 'empty link', category: 'links', severity: 'critical', title: link }),
    ...found('words', { rule: 'sample words', category: 'content', severity: 'warning', title: words }),
    ...found('picture', { rule: 'sample pictures', category: 'images', severity: 'warning', title: picture }),
  ]
}

/** What every mail program has. */
const everywhere = /^(arial|helvetica|georgia|verdana|tahoma|times|times new roman|courier|courier new|trebuchet ms)$/i
const anyOfKind = /^(serif|sans-serif|monospace|cursive|system-ui|-apple-system)$/i

/** Typefaces that some programs load, and others replace. */
function checkTypefaces(page: Document): Issue[] {
  const { t } = translations
  // Keyed by family, so a typeface used in many places gives one finding. If its lists differ, the
  // fallback of the last element counts.
  const replaced = new Map<string, string>()
  const parts: HTMLElement[] = []
  for (const element of page.querySelectorAll<HTMLElement>('[style*="font-family"]')) {
    // Browsers give quoted names back in double quotes, so these are made single before the list
    // is taken apart.
    const [first = '', ...others] = fontFamiliesOf(element.style.fontFamily.replaceAll('"', "'")) ?? []
    if (!first || everywhere.test(first) || anyOfKind.test(first)) continue
    // Remembers the first widespread font among the fallbacks, such as Arial, or an empty string,
    // which selects the title about a plain font.
    replaced.set(first, others.find((name) => everywhere.test(name)) ?? '')
    parts.push(element)
  }
  // Names only the first element with the family, enough to lead to an example.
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
  const { t } = translations
  const text = textOf(page)
  // The subject is searched for trigger phrases only; the other text checks look at the body
  // alone.
  const words = `${text} ${subject}`.toLowerCase()
  const issues = [...checkSamples(page), ...uppercase(text, page), ...checkTypefaces(page)]
  const add = (issue: Issue) => issues.push(issue)
  // The phrase is escaped and has to stand between word boundaries, so it is not found inside a
  // longer word.
  for (const phrase of spamTriggers)
    if (new RegExp(`\\b${literal(phrase)}\\b`).test(words))
      add({
        rule: `trigger ${phrase}`,
        category: 'content',
        severity: 'warning',
        title: t('newsletter:checks.phrase', 'Spam filters react to “{{words}}”', { words: phrase }),
      })
  if (/!{2,}|\?{2,}|\${2,}/.test(text))
    add({
      rule: 'punctuation',
      category: 'content',
      severity: 'warning',
      title: t('newsletter:checks.signs', 'Spam filters react to signs in a row, such as !!!'),
    })
  const links = [...page.querySelectorAll('a[href]')]
  // Either the words or the address of a link will do, so a link in another language passes if its
  // address contains "unsubscribe".
  const canLeave =
    leaving.test(text.toLowerCase()) ||
    links.some((link) => (link.getAttribute('href') ?? '').toLowerCase().includes('unsubscribe'))
  if (!canLeave)
    add({
      rule: 'unsubscribe',
      category: 'content',
      severity: 'critical',
      title: t('newsletter:checks.leave', 'Readers find no way to unsubscribe'),
    })
  const images = [...page.querySelectorAll('img')]
  // Each image weighs as much as 200 characters, spaces not counted. A mail with one image is
  // reported up to 133 characters: 200 / 333 is just over 0.6, 200 / 334 is not.
  const share = (images.length * 200) / (images.length * 200 + text.replace(/\s/g, '').length)
  if (images.length > 0 && share > 0.6)
    add({
      rule: 'images',
      category: 'structure',
      severity: 'warning',
      title: t('newsletter:checks.images', 'There is little text beside the images'),
      parts: idsOf(images),
    })
  if (links.length > 15)
    add({
      rule: 'links',
      category: 'structure',
      severity: 'warning',
      title: t('newsletter:checks.links', 'There are more than 15 links'),
    })
  // Counts bytes, not characters, as letters outside ASCII take two or more. The limit is 102,400.
  if (new TextEncoder().encode(html).length > 100 * 1024)
    add({
      rule: 'size',
      category: 'technical',
      severity: 'warning',
      title: t('newsletter:checks.size', 'The email is so long that some programs cut it off'),
    })
  return issues
}

export type Rating = 'good' | 'needs-improvement' | 'poor'

/**
 * The worst finding decides, not their number. Notes of severity info leave a mail good, as does
 * an empty list.
 */
export function ratingOf(issues: Issue[]): Rating {
  if (issues.some(({ severity }) => severity === 'critical')) return 'poor'
  return issues.some(({ severity }) => severity === 'warning') ? 'needs-improvement' : 'good'
}

const order: Severity[] = ['critical', 'warning', 'info']
/**
 * Returns a new list; findings of equal severity keep their order.
 */
export const worstFirst = (issues: Issue[]): Issue[] =>
  issues.toSorted((one, other) => order.indexOf(one.severity) - order.indexOf(other.severity))

export { idsOf }
