import type { Editor } from 'grapesjs'

/** Fields are chosen, moved and deleted as a whole. The ends of blocks, such as {{#items}}, nobody sees at all. */
export function keepFields({ Components }: Editor): void {
  const fixed = { layerable: false, editable: false, droppable: false }
  Components.addType('field', {
    isComponent: (element) => element.dataset?.field !== undefined,
    model: { defaults: { ...fixed, attributes: { contenteditable: 'false' } } },
  })
  Components.addType('block-mark', {
    isComponent: (element) => Boolean(element.closest?.('.block-mark')),
    model: {
      defaults: { ...fixed, selectable: false, hoverable: false, draggable: false, removable: false, copyable: false },
    },
  })
}
