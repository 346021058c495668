import type { Editor } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { createPageNumberLookup } from '~/modules/documents/pages/pageBreaks'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { translations } from '~/packages/core/translations'
import { type CaptionSettings, planCaptions } from './captionPlan'
import { collectTocEntries } from './contents'
import { crossRefText, resolveCrossRefTarget } from './crossReferences'
import { collectFigureEntries, normalizeTableOfFiguresAttrs } from './figures'

const following = finderOf('caption', 'crossReference', 'tableOfContents', 'tableOfFigures')

type Options = { measurePages: boolean; editor?: Editor }

/** Brings numbers, words and pages up to date wherever the text refers to itself. Says whether that changed anything. */
export function refreshCaptionsAndReferences(
  tr: Transaction,
  settings: CaptionSettings,
  { measurePages, editor }: Options,
): boolean {
  const { doc } = tr
  const parts = following(doc)
  if (parts.length === 0) return false
  const pageOf = measurePages && editor ? createPageNumberLookup(editor) : () => 0
  const ids = new Set<string>()
  const captions = planCaptions(doc, settings).map((caption) => {
    // A copied caption gets a name of its own; the first one keeps it.
    const captionId = caption.captionId && !ids.has(caption.captionId) ? caption.captionId : crypto.randomUUID()
    ids.add(captionId)
    return { ...caption, captionId }
  })
  const byId = new Map(captions.map((caption) => [caption.captionId, caption]))
  const byPlace = new Map(captions.map((caption) => [caption.pos, caption]))
  const [aboveWord, belowWord] = [
    translations.t('editor:caption.above', 'above'),
    translations.t('editor:caption.below', 'below'),
  ]
  let isChanged = false
  // Only attributes change, so every place stays where it is.
  for (const { node, position } of parts) {
    const write = (attrs: { [name: string]: unknown }) => {
      for (const [name, value] of Object.entries(attrs)) {
        if (JSON.stringify(node.attrs[name]) === JSON.stringify(value)) continue
        tr.setNodeAttribute(position, name, value)
        isChanged = true
      }
    }
    if (node.type.name === 'caption') {
      const caption = byPlace.get(position)
      if (caption) write({ captionId: caption.captionId, number: caption.number, numberText: caption.numberText })
    } else if (node.type.name === 'crossReference') {
      const target = resolveCrossRefTarget(doc, node.attrs, byId, pageOf)
      const format = String(node.attrs.refFormat)
      const text = target && crossRefText(target, format, { fieldPos: position, aboveWord, belowWord })
      // What it led to is gone: it keeps its last words.
      if (target && (text || format !== 'page')) write({ text, page: target.page })
    } else if (node.type.name === 'tableOfContents') {
      write({ entries: collectTocEntries(doc, pageOf, Number(node.attrs.levels), node.attrs.entries) })
    } else {
      write({ entries: collectFigureEntries(normalizeTableOfFiguresAttrs(node.attrs), captions, pageOf) })
    }
  }
  return isChanged
}
