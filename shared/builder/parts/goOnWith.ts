import type { Component, Editor } from 'grapesjs'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { partKind } from './partNames'

const isLetters = (part: Component) => part.is('textnode') || part.is('comment')

/** What a part consists of, without the boxes and tables that only lay it out. */
function contentOf(part: Component): Component[] {
  const inner = part.components().models.filter((one) => !isLetters(one))
  return part.is('text') || inner.length === 0 ? [part] : inner.flatMap(contentOf)
}

/** The steps of the builder from one on are taken back together. */
function joinSteps({ UndoManager: steps }: Editor, first: number): void {
  const stack: { attributes: { magicFusionIndex?: number } }[] = Array.from(steps.getStack())
  const fused = stack[first]?.attributes.magicFusionIndex
  for (const { attributes } of stack.slice(first)) attributes.magicFusionIndex = fused
}

/**
 * Who has added a part goes on with it. A text is written at once: all of its words are chosen, and what takes their place
 * belongs to the same step of undo.
 */
export function goOnWith(builder: Editor, added: Component): void {
  goOnAtStage()
  const [text, ...others] = contentOf(added)
  if (!text?.is('text') || others.length > 0 || !['heading', 'text'].includes(partKind(text))) return
  const step = builder.UndoManager.getPointer()
  const chooseWords = () => {
    const element = text.getEl()
    if (element) element.ownerDocument.getSelection()?.selectAllChildren(element)
  }
  // A new part is drawn without its words at first.
  text.once('rte:enable', () => setTimeout(chooseWords))
  text.once('rte:disable', () => joinSteps(builder, step))
  builder.select(text)
  text.trigger('active')
}
