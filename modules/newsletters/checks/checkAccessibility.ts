/*
 * Looks through a parsed mail for things that hinder people who listen to it or read it on a small
 * screen, and returns one finding per rule. Rules about single elements gather them first and hand
 * them to add(), which stays silent for an empty list. Rules about the whole document push their
 * finding directly and name no parts. The order of the findings is the order of the checks, not
 * that of severity; worstFirst() in checks.ts sorts them.
 */
import { translations } from '~/packages/core/translations'
import { type CheckedMail, idsOf, type Issue } from './checks'

/** Texts that say nothing to somebody who hears the links alone. */
const genericLinks = new Set([
  'click here',
  'here',
  'read more',
  'more',
  'learn more',
  'link',
  'this link',
  'click',
  'go',
  'les mer',
  'her',
  'klikk her',
])

const smallestText = 12

/**
 * Reads only the element's own style attribute and only pixels: "font-size: 11.5px" gives 11.5,
 * while a size in em, or one that comes from a style sheet or a parent, gives undefined.
 */
function sizeOf(element: Element): number | undefined {
  const size = /font-size\s*:\s*([\d.]+)px/i.exec(element.getAttribute('style') ?? '')?.[1]
  return size === undefined ? undefined : Number(size)
}

/** What people suffer from who hear a mail, or read it on a small screen. */
export function checkAccessibility({ page }: Pick<CheckedMail, 'page'>): Issue[] {
  const { t } = translations
  const issues: Issue[] = []
  /** Names the parts concerned; where there are none nothing is wrong. */
  const add = (parts: ArrayLike<Element> & Iterable<Element>, issue: Omit<Issue, 'parts'>) => {
    // The parts can still be an empty list in a finding, as idsOf() leaves out elements that have
    // no id on themselves or above them.
    if (parts.length > 0) issues.push({ ...issue, parts: idsOf(parts) })
  }
  const nameless = [...page.querySelectorAll('img')].filter(({ alt }) => !alt.trim())
  add(nameless, {
    rule: 'missing alt',
    category: 'images',
    severity: 'critical',
    title: t('common:a11y.missingAlt.title', '{{count}} image(s) missing alt text', { count: nameless.length }),
    description: t(
      'common:a11y.missingAlt.description',
      'Found {{count}} image(s) without an alt attribute. Screen readers cannot convey the meaning of these images to visually impaired users.',
      { count: nameless.length },
    ),
    suggestion: t(
      'common:a11y.missingAlt.suggestion',
      'Add descriptive alt text to all meaningful images. Use alt="" (empty alt) only for purely decorative images.',
    ),
  })
  // The whole text has to match, whatever its case: "Click here" is generic, "Click here to book"
  // is not.
  const wordOf = (link: Element) => (link.textContent ?? '').trim().toLowerCase()
  // Two links reading "Click here" and "click here" count as two in the title, but the description
  // lists the words once, through the Set.
  const generic = [...page.querySelectorAll('a')].filter((link) => genericLinks.has(wordOf(link)))
  add(generic, {
    rule: 'generic links',
    category: 'links',
    severity: 'warning',
    title: t('common:a11y.genericLinks.title', '{{count}} link(s) with generic text', { count: generic.length }),
    description: t(
      'common:a11y.genericLinks.description',
      'Found links with non-descriptive text: "{{texts}}". Screen reader users often navigate by links alone and need meaningful text.',
      { texts: [...new Set(generic.map(wordOf))].join('", "') },
    ),
    suggestion: t(
      'common:a11y.genericLinks.suggestion',
      'Replace generic link text with descriptive labels that explain the link destination (e.g., "View our pricing plans" instead of "click here").',
    ),
  })
  // The property reads as an empty string when the attribute is missing, so a missing and a blank
  // language are treated alike.
  if (!page.documentElement.lang.trim())
    issues.push({
      rule: 'language',
      category: 'metadata',
      severity: 'info',
      title: t('common:a11y.missingLang.title', 'Missing language attribute'),
      description: t(
        'common:a11y.missingLang.description',
        'The <html> element does not have a lang attribute. Screen readers use this to determine the correct pronunciation and language rules.',
      ),
      suggestion: t(
        'common:a11y.missingLang.suggestion',
        'Add a lang attribute to the <html> tag (e.g., <html lang="en">) to help assistive technologies.',
      ),
    })
  // Only this exact role exempts a table. The tables of newsletterBlocks.ts carry it from the
  // start through their shared attributes.
  const tables = page.querySelectorAll('table:not([role="presentation"])')
  add(tables, {
    rule: 'table role',
    category: 'structure',
    severity: 'info',
    title: t('common:a11y.tableRole.title', '{{count}} table(s) without role="presentation"', {
      count: tables.length,
    }),
    description: t(
      'common:a11y.tableRole.description',
      'Found {{count}} <table> element(s) without role="presentation". Screen readers may interpret layout tables as data tables, confusing users.',
      { count: tables.length },
    ),
    suggestion: t(
      'common:a11y.tableRole.suggestion',
      'Add role="presentation" to tables used purely for layout so screen readers skip the table semantics.',
    ),
  })
  // An element without a size in pixels is given 12, and 12 is not below 12, so it is passed over.
  // 11.5px is found, 12px is not.
  const small = [...page.querySelectorAll('[style]')].filter(
    (element) => (sizeOf(element) ?? smallestText) < smallestText,
  )
  add(small, {
    rule: 'small text',
    category: 'structure',
    severity: 'warning',
    title: t('common:a11y.smallFont.title', '{{count}} element(s) with small font size', { count: small.length }),
    description: t(
      'common:a11y.smallFont.description',
      'Found {{count}} element(s) with a font size below 12px. Very small text is difficult to read, especially on mobile devices.',
      { count: small.length },
    ),
    suggestion: t(
      'common:a11y.smallFont.suggestion',
      'Use a minimum font size of 14px for body text and 12px for fine print. Consider using relative units for better scaling.',
    ),
  })
  // As with the language, a missing and a blank title both read as empty. The rule's name is also
  // the key of its remedy in mend.ts.
  if (!page.title.trim())
    issues.push({
      rule: 'document title',
      category: 'metadata',
      severity: 'info',
      title: t('common:a11y.missingTitle.title', 'Missing document title'),
      description: t(
        'common:a11y.missingTitle.description',
        'The email HTML does not contain a <title> tag. Some email clients and assistive technologies use the title to identify the document.',
      ),
      suggestion: t(
        'common:a11y.missingTitle.suggestion',
        'Add a descriptive <title> tag to the <head> section that summarises the email content.',
      ),
    })
  return issues
}
