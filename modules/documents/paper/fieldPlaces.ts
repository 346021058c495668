import { type Editor, Node } from '@tiptap/core'
import type { FieldBox } from '~/packages/core/signing/envelopeFields'

/** Keeps room in the text for what people fill in on paper. */
export const FieldPlace = Node.create({
  name: 'fieldPlace',
  group: 'inline',
  inline: true,
  atom: true,
  addAttributes: () => ({ 'data-field': { default: '' }, style: { default: '' } }),
  parseHTML: () => [{ tag: 'span[data-field]', priority: 100 }],
  renderHTML: ({ HTMLAttributes }) => ['span', HTMLAttributes],
})

/** Where these places lie on the pages of a text that is laid out, by their names. */
export function fieldPlacesIn({ view, storage }: Editor): Map<string, FieldBox> {
  const { sheets } = storage.pageBreakSpacer.pages.get()
  const origin = view.dom.getBoundingClientRect()
  const boxes = Array.from(view.dom.querySelectorAll<HTMLElement>('[data-field]'), (place): [string, FieldBox][] => {
    const box = place.getBoundingClientRect()
    const top = box.top - origin.top
    const page = sheets.findLastIndex((sheet) => sheet.top <= top)
    const sheet = sheets[page]
    if (!sheet) return []
    const { width, height } = sheet.pages
    // Narrower sheets stand in the middle of the widest.
    const left = box.left - origin.left - (origin.width - width) / 2
    const shares = { x: left / width, y: (top - sheet.top) / height, width: box.width / width }
    return [[place.dataset.field ?? '', { page, ...shares, height: box.height / height }]]
  })
  return new Map(boxes.flat())
}
