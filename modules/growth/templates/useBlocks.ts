import { useTranslation } from '~/packages/core/languages/useTranslation'
import { bodyOf } from '~/shared/documents/documentBodies'
import { markBlocks } from '~/shared/builder/blockMarks'

const [itemsTable = ''] = /<table class="items">.*?<\/table>/.exec(bodyOf('proposal')) ?? []

/** What can be added to a document, in the looks that every style knows. */
export function useBlocks() {
  const { t } = useTranslation('proposals')
  return [
    {
      id: 'section',
      label: t('blocks.section', 'Section'),
      content: `<section class="section"><h2 class="section-title">${t('blocks.heading', 'Heading')}</h2><div class="prose">${t('blocks.words', 'Your words')}</div></section>`,
    },
    {
      id: 'text',
      label: t('blocks.text', 'Text'),
      content: `<div class="prose">${t('blocks.words', 'Your words')}</div>`,
    },
    {
      id: 'heading',
      label: t('blocks.heading', 'Heading'),
      content: `<h2 class="section-title">${t('blocks.heading', 'Heading')}</h2>`,
    },
    {
      id: 'columns',
      label: t('blocks.columns', 'Two columns'),
      content:
        '<div class="parties"><div class="party"><div class="prose">…</div></div><div class="party"><div class="prose">…</div></div></div>',
    },
    { id: 'items', label: t('blocks.items', 'Items'), content: markBlocks(itemsTable) },
    {
      id: 'terms',
      label: t('blocks.terms', 'Terms'),
      content:
        '<section class="section"><h2 class="section-title">Terms</h2><div class="terms">{{document.terms}}</div></section>',
    },
    {
      id: 'picture',
      label: t('blocks.picture', 'Picture'),
      content: '<img src="https://" alt="" style="max-width:100%">',
    },
    { id: 'line', label: t('blocks.line', 'Line'), content: '<hr>' },
  ]
}
