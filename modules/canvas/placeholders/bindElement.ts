import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { replaceInText } from '~/shared/editor/placeholders/fillElement'
import { propertyOf } from '~/modules/create/services/placeholders/matchLibraryFields'
import { writeTag } from '~/shared/editor/placeholders/writtenTags'
import { text } from '~/packages/core/text'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'

const bindLabel = text('editor:history.bind', 'Connect placeholder')

export type Binding = {
  elementId: string
  tag: string
  /** What the workspace calls it. Others, who fill the template in, read that as well. */
  name?: string
  /** Which property the value fills. */
  field?: string
  /** Only these words of its text; without them all of it. */
  words?: string
}

function patchOf(element: CanvasElement, { tag, name, field, words }: Binding): ElementPatch | undefined {
  if (!words || words === element.text?.trim()) {
    return { mergeTag: tag, mergeField: field, ...(name && { name }) }
  }
  return replaceInText(element, (said) => {
    const start = said.indexOf(words)
    return start < 0 ? [] : [{ start, end: start + words.length, by: writeTag(tag) }]
  })
}

/** Ties elements to fields, wherever they are, as one step of undo. */
export function bindElements({ design }: CanvasEditor, bindings: Binding[]): boolean {
  const { store } = design
  const changes = store.pages.get().flatMap(({ id, elements }) => {
    const own = elements.filter((element) => bindings.some((one) => one.elementId === element.id))
    if (own.length === 0) return []
    const patch = (element: CanvasElement): ElementPatch | undefined => {
      let next = element
      for (const binding of bindings) {
        if (binding.elementId === element.id) next = { ...next, ...patchOf(next, binding) }
      }
      const fields = (Object.keys(next) as (keyof ElementPatch)[]).filter((field) => next[field] !== element[field])
      return Object.fromEntries(fields.map((field) => [field, next[field]]))
    }
    return updateElements(
      store,
      id,
      own.map((element) => element.id),
      patch,
    ).actions
  })
  return changes.length > 0 && design.run({ label: bindLabel, actions: changes })
}

/** What a new field for an element is filled with as a rule. */
export function usualKind(element: CanvasElement): PlaceholderKind {
  if (element.type === 'logo') return 'logo'
  if (element.type === 'qrcode') return 'qr'
  if (fieldFor(element, 'color')) return 'color'
  return (['image', 'video'] as const).find((kind) => fieldFor(element, kind)) ?? 'text'
}

/** The property of an element that a field of a kind fills; nothing where it can hold none. */
export function fieldFor({ type }: CanvasElement, kind: PlaceholderKind): string | undefined {
  const isText = type === 'text' || type === 'sticky'
  const isPicture = type === 'image' || type === 'logo' || type === 'clip-frame'
  if (isText || type === 'qrcode') return kind === 'text' || kind === 'qr' ? 'text' : undefined
  if (isPicture) return kind === 'image' || kind === 'logo' ? 'imageSrc' : undefined
  if (type === 'video') return kind === 'video' ? 'videoSrc' : undefined
  const isShape = ['rectangle', 'circle', 'shape', 'svg-path'].includes(type)
  return isShape && kind !== 'video' && kind !== 'qr' ? propertyOf[kind] : undefined
}
