import type { Node } from '@tiptap/pm/model'
import { translations } from '~/packages/core/translations'

export type AccessibilityIssue = { text: string; position: number; /** How the place begins. */ words: string }

const longest = 500
const pictures = new Set(['image', 'imageResize'])

/** What makes a text hard to read for some: first pictures without a description, then headings, then long paragraphs. */
export function checkAccessibility(doc: Node): AccessibilityIssue[] {
  const { t } = translations
  const undescribed: AccessibilityIssue[] = []
  const jumps: AccessibilityIssue[] = []
  const long: AccessibilityIssue[] = []
  let before = 0
  doc.descendants((node, position) => {
    const { name } = node.type
    if (pictures.has(name) && !node.attrs.alt)
      undescribed.push({ text: t('editor:accessibility.noAltText', 'Image missing alt text'), position, words: '' })
    else if (name === 'heading') {
      const level = Number(node.attrs.level)
      if (before > 0 && level > before + 1) {
        const text = t('editor:accessibility.headingJump', 'Heading level jumped from H{{from}} to H{{to}}', {
          from: before,
          to: level,
        })
        jumps.push({ text, position, words: node.textContent })
      }
      before = level
    } else if (name === 'paragraph' && node.textContent.length > longest) {
      const text = t(
        'editor:accessibility.longParagraph',
        'Very long paragraph (500+ characters) — consider breaking it up',
      )
      long.push({ text, position, words: node.textContent.slice(0, 80) })
    }
  })
  return [...undescribed, ...jumps, ...long]
}
