import { type Editor, Extension } from '@tiptap/core'
import type { Mark, Node } from '@tiptap/pm/model'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { AddMarkStep, RemoveMarkStep } from '@tiptap/pm/transform'
import { isFromColleague } from '~/modules/documents/together/sharedTransactions'
import type { LookAtom } from '~/packages/core/documents/permissionPreset'
import { fontStack } from '~/packages/core/documents/webFonts'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** How texts of the brand are set. What it does not say is as in any document. */
export type BrandLook = { heading?: string; body?: string; accent?: string }

type Held = {
  /** What nobody changes in this document. */
  fixed: Observable<LookAtom[]>
  /** Nothing before the brand is known. */
  brand: BrandLook | undefined
}

declare module '@tiptap/core' {
  interface Storage {
    heldLook: Held
  }
}

const isOfLook = ({ type }: Mark) => type.name === 'textStyle' || type.name === 'highlight'

/** The marks that a text of this kind has, where these parts of its look are those of the brand. */
function dressed({ marks, type }: Node, isHeading: boolean, brand: BrandLook, atoms: LookAtom[]): readonly Mark[] {
  const { textStyle } = type.schema.marks
  if (!textStyle) return marks
  const own: Record<string, unknown> = marks.find((mark) => mark.type === textStyle)?.attrs ?? {}
  const family = isHeading ? brand.heading : brand.body
  const wanted = {
    ...(atoms.includes('font') && { fontFamily: family ? fontStack([family]) : null }),
    ...(atoms.includes('size') && { fontSize: null }),
    ...(atoms.includes('color') && { color: (isHeading && brand.accent) || null, backgroundColor: null }),
  }
  // Read from markup, a look that is not set may be an empty text: that is no difference.
  const changed = Object.entries(wanted).filter(([name, value]) => value || own[name])
  const attrs = { ...own, ...Object.fromEntries(changed) }
  const others = marks.filter(
    (mark) => mark.type !== textStyle && !(atoms.includes('color') && mark.type.name === 'highlight'),
  )
  return Object.values(attrs).some(Boolean) ? textStyle.create(attrs).addToSet(others) : others
}

/** Gives the texts of a range the look of the brand. */
export function dressText(tr: Transaction, from: number, to: number, brand: BrandLook, atoms: LookAtom[]): void {
  tr.doc.nodesBetween(from, to, (node, at, parent) => {
    if (!node.isText || parent?.type.name === 'codeBlock') return
    const marks = dressed(node, parent?.type.name === 'heading', brand, atoms)
    const [start, end] = [Math.max(at, from), Math.min(at + node.nodeSize, to)]
    if (start >= end) return
    for (const mark of node.marks) if (isOfLook(mark) && !mark.isInSet(marks)) tr.removeMark(start, end, mark)
    for (const mark of marks) if (isOfLook(mark) && !mark.isInSet(node.marks)) tr.addMark(start, end, mark)
  })
}

/** Says what of the look nobody changes from now on, and how the brand has it. */
export function holdLook({ storage }: Editor, fixed: LookAtom[], brand: BrandLook | undefined): void {
  storage.heldLook.brand = brand
  storage.heldLook.fixed.set(fixed)
}

const key = new PluginKey('heldLook')

/** Whether a change is about nothing but the look of text that is there. */
const changesLookOnly = ({ steps }: Transaction) =>
  steps.length > 0 &&
  steps.every((step) => (step instanceof AddMarkStep || step instanceof RemoveMarkStep) && isOfLook(step.mark))

/**
 * Holds a document to the look of the brand, where its template wants that: whatever asks for another font or colour, such as a
 * button, a key or the menu of the text, is refused here, and what is pasted looks like the rest.
 */
export const HeldLook = Extension.create<object, Held>({
  name: 'heldLook',
  addStorage: () => ({ fixed: createObservable<LookAtom[]>([]), brand: undefined }),
  addProseMirrorPlugins() {
    const { storage } = this
    const isHeld = () => storage.fixed.get().length > 0
    return [
      new Plugin({
        key,
        filterTransaction(tr) {
          if (!isHeld() || tr.getMeta(key) === true || tr.getMeta('appendedTransaction') || isFromColleague(tr))
            return true
          if (!changesLookOnly(tr)) return true
          showToast({
            id: 'held-look',
            kind: 'info',
            title: translations.t('editor:look.held', 'The template keeps the look of your brand'),
          })
          return false
        },
        appendTransaction(transactions, _before, { doc, tr }) {
          const { brand } = storage
          const entered = transactions.filter((one) => one.docChanged && one.getMeta(key) !== true)
          if (!isHeld() || !brand || entered.length === 0 || entered.some(isFromColleague)) return null
          for (const [index, one] of transactions.entries())
            for (const [step, map] of one.mapping.maps.entries())
              map.forEach((_from, _to, from, to) => {
                const follow = (position: number, side: number) =>
                  transactions
                    .slice(index + 1)
                    .reduce((at, next) => next.mapping.map(at, side), one.mapping.slice(step + 1).map(position, side))
                const end = Math.min(doc.content.size, follow(to, 1))
                dressText(tr, Math.max(0, Math.min(end, follow(from, -1))), end, brand, storage.fixed.get())
              })
          return tr.docChanged ? tr.setMeta(key, true) : null
        },
      }),
    ]
  },
})
