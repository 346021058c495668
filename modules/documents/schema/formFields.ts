import { type Attributes, type Editor, Node, type NodeViewRenderer } from '@tiptap/core'
import type { Node as ProseNode } from '@tiptap/pm/model'
import { translations } from '~/packages/core/translations'

declare module '@tiptap/core' {
  interface Storage {
    formTextField: { canFill: boolean }
  }
}

/** Lets somebody fill in the fields, also while the text is only read. */
export const allowFilling = ({ storage }: Editor, canFill: boolean): void => {
  storage.formTextField.canFill = canFill
}

const kept = (name: string, usual: string | boolean): Attributes => ({
  [name]: {
    default: usual,
    parseHTML: (element: HTMLElement) => {
      const text = element.dataset[name] ?? ''
      return typeof usual === 'boolean' ? text === 'true' : text
    },
    renderHTML: ({ [name]: value }: Record<string, unknown>) => (value ? { [`data-${name}`]: value } : {}),
  },
})

type Field = {
  kind: 'text' | 'checkbox' | 'date'
  /** Brings the control in line with what is stored. */
  show: (input: HTMLInputElement, attrs: ProseNode['attrs']) => void
  /** What somebody has filled in. */
  read: (input: HTMLInputElement) => Record<string, string | boolean>
}

/** A control in the midst of the text. What happens in it stays in it: the text around sees only the new value. */
const drawField =
  ({ kind, show, read }: Field): NodeViewRenderer =>
  ({ node, editor, getPos }) => {
    const dom = document.createElement('label')
    const input = document.createElement('input')
    input.type = kind
    dom.dataset.formField = kind
    dom.contentEditable = 'false'
    dom.append(input)
    const { label } = node.attrs
    if (label) dom.append(Object.assign(document.createElement('span'), { textContent: label }))
    const draw = (now: ProseNode) => {
      const at = getPos()
      // It is called by the words before it, as whoever sees the page reads it.
      const before = at === undefined ? undefined : editor.state.doc.resolve(at)
      const words = before?.parent.textBetween(0, before.parentOffset, '\n', '\n').split('\n').at(-1)
      if (words?.trim()) input.setAttribute('aria-label', words.trim())
      input.disabled = !editor.storage.formTextField.canFill
      show(input, now.attrs)
    }
    draw(node)
    input.addEventListener(kind === 'text' ? 'input' : 'change', () => {
      const at = getPos()
      if (at === undefined) return
      const { tr } = editor.state
      for (const [name, value] of Object.entries(read(input))) tr.setNodeAttribute(at, name, value)
      editor.view.dispatch(tr)
    })
    return {
      dom,
      update(next) {
        if (next.type !== node.type || next.attrs.label !== label) return false
        draw(next)
        return true
      },
      stopEvent: () => true,
      ignoreMutation: () => true,
    }
  }

const showValue = (input: HTMLInputElement, value: unknown) => {
  const text = typeof value === 'string' ? value : ''
  // An equal value would still move the caret of the field.
  if (input.value !== text) input.value = text
}

const common = { group: 'inline', inline: true, atom: true, selectable: true } as const

const FormTextField = Node.create<object, { canFill: boolean }>({
  ...common,
  name: 'formTextField',
  addStorage: () => ({ canFill: false }),
  addAttributes: () => ({ ...kept('value', ''), ...kept('placeholder', '') }),
  parseHTML: () => [{ tag: 'span[data-form-field="text"]' }],
  renderHTML: ({ node, HTMLAttributes }) => [
    'span',
    { 'data-form-field': 'text', ...HTMLAttributes },
    node.attrs.value,
  ],
  renderText: ({ node }) => node.attrs.value,
  addNodeView: () =>
    drawField({
      kind: 'text',
      show(input, { value, placeholder }) {
        showValue(input, value)
        input.placeholder = placeholder
        input.size = Math.max(12, String(value).length)
      },
      read: ({ value }) => ({ value }),
    }),
})

const FormCheckbox = Node.create({
  ...common,
  name: 'formCheckbox',
  addAttributes: () => ({ ...kept('checked', false), ...kept('label', '') }),
  parseHTML: () => [{ tag: 'span[data-form-field="checkbox"]' }],
  renderHTML: ({ node, HTMLAttributes }) => [
    'span',
    { 'data-form-field': 'checkbox', ...HTMLAttributes },
    `${node.attrs.checked ? '☑' : '☐'}${node.attrs.label && ` ${node.attrs.label}`}`,
  ],
  addNodeView: () =>
    drawField({
      kind: 'checkbox',
      show: (input, { checked }) => void (input.checked = checked === true),
      read: ({ checked }) => ({ checked }),
    }),
})

/** A day as people write it, for those who only read. */
const dayOf = (value: string) => {
  const day = new Date(`${value}T12:00:00`)
  return Number.isNaN(day.getTime()) ? '' : day.toLocaleDateString(translations.language)
}

const FormDateField = Node.create({
  ...common,
  name: 'formDateField',
  addAttributes: () => kept('value', ''),
  parseHTML: () => [{ tag: 'span[data-form-field="date"]' }],
  renderHTML: ({ node, HTMLAttributes }) => [
    'span',
    { 'data-form-field': 'date', ...HTMLAttributes },
    dayOf(node.attrs.value),
  ],
  addNodeView: () =>
    drawField({ kind: 'date', show: (input, { value }) => showValue(input, value), read: ({ value }) => ({ value }) }),
})

export const formFields = [FormTextField, FormCheckbox, FormDateField]
