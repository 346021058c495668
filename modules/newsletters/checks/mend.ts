/*
 * Holds the remedies for some of the findings, under the names of their rules. Each has a label
 * and a run() that changes the mail in the editor, mostly in the parts the finding names; the one
 * for the title only moves the focus to the subject field.
 */
import type { Editor } from 'grapesjs'
import { leaveLink, mailRow } from '~/modules/newsletters/blocks/newsletterBlocks'
import { addPart } from '~/shared/builder/parts/addPart'
import { text, type Text } from '~/packages/core/text'
import type { Issue } from './checks'

/** What is written in capitals becomes sentences; single loud words among others become ordinary ones. */
export function quietly(words: string): string {
  // Only letters are weighed. Without any, 0 > 0 is false and the text comes back unchanged.
  const letters = words.replace(/\P{L}/gu, '')
  const loud = letters.replace(/\P{Lu}/gu, '').length
  if (loud > letters.length / 2)
    return words.toLowerCase().replace(/(^\s*|[.!?]\s+)\p{L}/gu, (beginning) => beginning.toUpperCase())
  // Three capitals, as in USA, are left alone as a likely abbreviation.
  return words.replace(/\p{Lu}{4,}/gu, (word) => word.toLowerCase())
}

type Mending = { label: Text; run: (builder: Editor, issue: Issue) => void }

/**
 * An id that the editor no longer knows is skipped, as the empty list vanishes in flatMap().
 */
const partsOf = (builder: Editor, { parts = [] }: Issue) => parts.flatMap((id) => builder.Components.getById(id) ?? [])

/**
 * The input for the subject has to carry this id; without it the remedy does nothing.
 */
export const subjectField = 'newsletter-subject'

/** The title of a mail is its subject. */
const writeSubject: Mending = {
  label: text('newsletter:mend.title', 'Write a subject'),
  run: () => document.getElementById(subjectField)?.focus(),
}

/** What can be put right from the list of findings. */
export const mendings: Record<string, Mending | undefined> = {
  unsubscribe: {
    label: text('newsletter:mend.unsubscribe', 'Add the link'),
    run(builder) {
      const page = builder.getWrapper()
      if (!page) return
      const markup = mailRow(`<p style="margin:0">${leaveLink()}</p>`, 'padding:24px 32px;text-align:center')
      // The count of children is the place after the last one, so the link ends up at the bottom.
      addPart(builder, markup, { parent: page, at: page.components().length })
    },
  },
  uppercase: {
    label: text('newsletter:mend.uppercase', 'Write them in lower case'),
    // Each text node is weighed by itself, so formatting inside a part survives.
    run(builder, issue) {
      for (const part of partsOf(builder, issue))
        for (const words of part.findType('textnode'))
          words.replaceWith({ type: 'textnode', content: quietly(String(words.get('content') ?? '')) })
    },
  },
  'document title': writeSubject,
  'small text': {
    label: text('newsletter:mend.small', 'Make it 14 pixels'),
    run: (builder, issue) => partsOf(builder, issue).forEach((part) => part.addStyle({ 'font-size': '14px' })),
  },
  'table role': {
    label: text('newsletter:mend.tables', 'Mark them as layout'),
    run: (builder, issue) => partsOf(builder, issue).forEach((part) => part.addAttributes({ role: 'presentation' })),
  },
}
