import type { Editor } from 'grapesjs'
import { text, type Text } from '~/packages/core/text'

export const unnamedChange = text('builder:history.change', 'Change')
const labels = {
  added: text('builder:history.componentAdded', 'Component added'),
  removed: text('builder:history.componentRemoved', 'Component removed'),
  moved: text('builder:history.componentMoved', 'Component moved'),
  style: text('builder:history.styleChanged', 'Style changed'),
  content: text('builder:history.contentEdited', 'Content edited'),
}

type Entry = { type?: string; object?: object; before?: unknown; after?: unknown }

/** What the steps of the builder that were made at once did, by their kind: the words in them may say anything. */
export function describeSteps(steps: Entry[]): Text {
  const isRule = ({ object, before, after }: Entry) =>
    [object, before, after].some((one) => typeof one === 'object' && one !== null && 'selectorsToString' in one)
  const parts = steps.filter((step) => !isRule(step))
  const has = (type: string) => parts.some((step) => step.type === type)
  if (has('add') && has('remove')) return labels.moved
  if (has('add')) return labels.added
  if (has('remove')) return labels.removed
  if (parts.length < steps.length && !has('reset')) return labels.style
  return has('reset') || has('change') ? labels.content : unnamedChange
}

/** The last change that can be taken back, or the next one that can be made again. */
export function describeLastChange({ UndoManager: steps }: Editor, offset: 0 | 1 = 0): Text {
  try {
    const stack: { attributes: Entry & { magicFusionIndex?: number } }[] = Array.from(steps.getStack())
    const at = steps.getPointer() + offset
    const fused = stack[at]?.attributes.magicFusionIndex
    return describeSteps(
      stack.filter(({ attributes }) => attributes.magicFusionIndex === fused).map(({ attributes }) => attributes),
    )
  } catch {
    return unnamedChange
  }
}
