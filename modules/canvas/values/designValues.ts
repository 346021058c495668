import { updateElements } from '~/modules/canvas/commands/changeElements'
import { differingFields } from '~/modules/canvas/together/differingFields'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { withShadows } from '~/modules/canvas/editor/inspector/effects'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { type Text, text } from '~/packages/core/text'
import type { CanvasElement, ElementPatch, Shadow } from '~/shared/drawing/page/element'
import { evenCorners } from '~/shared/drawing/paint/corners'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

export type TokenType = 'color' | 'radius' | 'spacing' | 'typography' | 'shadow'

/** A value that elements of a design share: they follow when it changes. */
export type DesignToken = {
  id: string
  name: string
  type: string
  /** A design has one mode so far. */
  modes: { [mode: string]: { value: unknown } | undefined }
}

export const onlyMode = 'default'

export const tokenTypes: { type: TokenType; label: Text; first: unknown }[] = [
  { type: 'color', label: text('editor:values.color', 'Color'), first: '#31558c' },
  { type: 'radius', label: text('editor:values.radius', 'Corner radius'), first: 12 },
  { type: 'spacing', label: text('editor:values.spacing', 'Spacing'), first: 16 },
  {
    type: 'typography',
    label: text('editor:values.typography', 'Text'),
    first: { fontFamily: 'Golos Text', fontWeight: '400', fontSize: 24, lineHeight: 1.4 },
  },
  {
    type: 'shadow',
    label: text('editor:values.shadow', 'Shadow'),
    first: { offsetX: 0, offsetY: 8, blur: 24, spread: 0, color: '#121a2b33' },
  },
]

/** Each has a field of its own in what the design knows, so that two people can change different ones at once. */
const prefix = 'value '
const isToken = (stored: unknown): stored is DesignToken =>
  typeof stored === 'object' && stored !== null && 'id' in stored && 'type' in stored && 'modes' in stored

export const tokensOf = (metadata: DesignMetadata): DesignToken[] =>
  Object.entries(metadata)
    .flatMap(([field, stored]) => (field.startsWith(prefix) && isToken(stored) ? stored : []))
    .toSorted((one, other) => one.name.localeCompare(other.name))

export const valueOf = ({ modes }: DesignToken): unknown => modes[onlyMode]?.value

const figure = (value: unknown) => (typeof value === 'number' ? value : 0)
const record = (value: unknown): Record<string, unknown> => (typeof value === 'object' && value ? { ...value } : {})

type Slot = { type: TokenType; fields: (value: unknown, element: Partial<CanvasElement>) => ElementPatch }

/** What of an element can follow a value, and what it takes from there. */
export const slots = {
  fill: { type: 'color', fields: (value) => ({ fill: String(value) }) },
  stroke: { type: 'color', fields: (value) => ({ stroke: String(value) }) },
  corners: { type: 'radius', fields: (value) => evenCorners(figure(value)) },
  gap: {
    type: 'spacing',
    fields: (value, { autoLayout }) => ({ autoLayout: { ...autoLayout, itemSpacing: figure(value) } }),
  },
  padding: {
    type: 'spacing',
    fields(value, { autoLayout }) {
      const [top, right, bottom, left] = Array.from({ length: 4 }, () => figure(value))
      const edges = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left }
      return { autoLayout: { ...autoLayout, ...edges } }
    },
  },
  text: { type: 'typography', fields: (value) => record(value) },
  shadow: {
    type: 'shadow',
    fields: (value) => withShadows([{ enabled: true, ...(record(value) as Shadow) }]),
  },
} satisfies Record<string, Slot>

export type SlotName = keyof typeof slots
const isSlot = (name: string): name is SlotName => name in slots
const slotOf = (name: SlotName): Slot => slots[name]

/** Whether an element still has what it took from a value: whoever has changed it since has it as they want. */
export function wears(element: CanvasElement, name: SlotName, value: unknown): boolean {
  const fields = slotOf(name).fields(value, element)
  return !differingFields(
    { ...fields },
    Object.fromEntries(Object.keys(fields).map((field) => [field, element[field as keyof CanvasElement]])),
  )
}

/** What an element gets from a value, which it follows from then on. */
export const patchOf = (element: CanvasElement, name: SlotName, token: DesignToken): ElementPatch => ({
  ...slotOf(name).fields(valueOf(token), element),
  valueIds: { ...element.valueIds, [name]: token.id },
})

const changeLabel = text('editor:history.value', 'Change value')

/** Writes a value, and into all elements that follow it, as one step of undo. While it is dragged the step stays open. */
export function changeToken(design: OpenDesign, token: DesignToken, isLive = false): void {
  const { store, metadata } = design
  const before = metadata.get()[prefix + token.id]
  design.changeRules(changeLabel, { ...metadata.get(), [prefix + token.id]: token }, true)
  const old = isToken(before) ? valueOf(before) : undefined
  const next = valueOf(token)
  for (const page of old === undefined || old === next ? [] : store.pages.get()) {
    const following = (element: CanvasElement) =>
      Object.entries(element.valueIds ?? {}).flatMap(([name, id]) =>
        id === token.id && isSlot(name) && wears(element, name, old) ? name : [],
      )
    const ids = page.elements.filter((element) => following(element).length > 0).map(({ id }) => id)
    if (ids.length === 0) continue
    const patch = (element: CanvasElement) =>
      textPatch(
        element,
        following(element).reduce<ElementPatch>(
          (fields, name) => ({ ...fields, ...slotOf(name).fields(next, { ...element, ...fields }) }),
          {},
        ),
      )
    design.runLive(updateElements(store, page.id, ids, patch, changeLabel))
  }
  if (!isLive) design.settle()
}

/** What followed it keeps the look that it has. */
export function removeToken({ metadata, changeRules }: OpenDesign, { id }: DesignToken): void {
  const { [prefix + id]: _gone, ...kept } = metadata.get()
  changeRules(text('editor:history.removeValue', 'Remove value'), kept)
}
