import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { pageFields } from '~/shared/writing/document/pageSettings'

/** What the parts of a header or footer, and the fields in them, are called. */
export function useMarginWords() {
  const { t } = useTranslation('editor')
  const slots = [
    t('margins.start', 'At the start'),
    t('margins.middle', 'In the middle'),
    t('margins.end', 'At the end'),
  ]
  const fields = [
    { field: 'page', label: t('margins.page', 'Page number') },
    { field: 'pages', label: t('margins.pages', 'Number of pages') },
    { field: 'date', label: t('margins.date', 'Date') },
    { field: 'title', label: t('margins.title', 'Title') },
  ]
  const nameOf = (text: string) =>
    text.replaceAll(pageFields, (_, name: string) => fields.find(({ field }) => field === name)?.label ?? name)
  /** "At the start: Title, At the end: Page number / Number of pages" */
  const sayMargin = (texts: string[]) =>
    texts.flatMap((text, slot) => (text ? [`${slots[slot]}${colon()}${nameOf(text)}`] : [])).join(comma()) ||
    t('margins.none', 'Empty')
  return { slots, fields, sayMargin }
}
