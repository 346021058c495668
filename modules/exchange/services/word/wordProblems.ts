/*
 * Puts the outcome of reading a Word file into words for the person: why it failed, or what was
 * left out of it. The losses arrive as counts by kind, become one sentence, and that sentence is
 * the body of the question whether to go on. The functions take t from translations when they run
 * and not when the module loads, so the wording is looked up anew on each call.
 */
import { translations } from '~/packages/core/translations'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { WordLoss } from './wordParagraphs'
import type { WordProblem } from './readWord'

/** Why a file could not be read, and what to do about it. */
export function wordProblemText(problem: WordProblem): string {
  const { t } = translations
  // The record needs a text for each member of WordProblem, so a new kind of problem does not
  // compile until it has one here.
  const texts: Record<WordProblem, string> = {
    old: t('projects:import.oldWord', 'This is an old Word file. Save it as .docx in Word, then try again.'),
    locked: t('projects:import.lockedWord', 'This file has a password. Save it without one, then try again.'),
    'too much': t('projects:import.tooMuch', 'The file is too large for a browser. Split it, then import its parts.'),
    damaged: t('projects:import.broken', 'The file is damaged, or not what its name says.'),
  }
  return texts[problem]
}

/** One sentence on what did not come along; nothing where all did. */
export function missingText(missing: Map<WordLoss, number>): string | undefined {
  const { t, language } = translations
  // Functions and not finished texts, because the wording depends on the count: 1 picture takes
  // the _one form, 3 take the _other form.
  const names: Record<WordLoss, (count: number) => string> = {
    picture: (count) =>
      t('projects:import.missing.picture', {
        defaultValue_one: '{{count}} image',
        defaultValue_other: '{{count}} images',
        count,
      }),
    chart: (count) =>
      t('projects:import.missing.chart', {
        defaultValue_one: '{{count}} chart',
        defaultValue_other: '{{count}} charts',
        count,
      }),
    drawing: (count) =>
      t('projects:import.missing.drawing', {
        defaultValue_one: '{{count}} drawing',
        defaultValue_other: '{{count}} drawings',
        count,
      }),
    object: (count) =>
      t('projects:import.missing.object', {
        defaultValue_one: '{{count}} embedded file',
        defaultValue_other: '{{count}} embedded files',
        count,
      }),
    equation: (count) =>
      t('projects:import.missing.equation', {
        defaultValue_one: '{{count}} equation',
        defaultValue_other: '{{count}} equations',
        count,
      }),
    header: (count) =>
      t('projects:import.missing.header', {
        defaultValue_one: '{{count}} image in a header',
        defaultValue_other: '{{count}} images in headers',
        count,
      }),
  }
  if (missing.size === 0) return undefined
  // Kinds keep the order in which they were put into the map: picture 2, then chart 1 reads "2
  // images and 1 chart" in English.
  const things = Array.from(missing, ([what, count]) => names[what](count))
  const list = new Intl.ListFormat(language, { type: 'conjunction' }).format(things)
  return t('projects:import.leftOut', 'These could not be imported: {{list}}.', { list })
}

/** Names what did not come along before anything is made of the rest: false where the person would rather not go on. */
export async function acceptsLosses(missing: Map<WordLoss, number>): Promise<boolean> {
  const { t } = translations
  // An empty map gives no text, and then the answer is true at once, without a question.
  const text = missingText(missing)
  const title = t('projects:import.goOnWithout', 'Go on without them?')
  return (
    !text ||
    askToConfirm({ title, text, action: t('projects:import.goOn', 'Continue without the rest'), danger: false })
  )
}
