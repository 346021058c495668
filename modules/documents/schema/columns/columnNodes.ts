import { Node } from '@tiptap/core'

/** Blocks side by side. Without room for that, as on a phone, they stand below each other. */
const MultiColumn = Node.create({
  name: 'multiColumn',
  group: 'block',
  content: 'column+',
  isolating: true,
  addAttributes: () => ({
    columns: {
      default: 2,
      parseHTML: (element) => Math.min(4, Math.max(2, Number(element.dataset.columns) || 2)),
      renderHTML: ({ columns }) => ({ 'data-columns': columns, style: `--columns: ${Number(columns)}` }),
    },
  }),
  parseHTML: () => [{ tag: 'div[data-type="multi-column"]' }],
  renderHTML: ({ HTMLAttributes }) => ['div', { 'data-type': 'multi-column', ...HTMLAttributes }, 0],
})

const Column = Node.create({
  name: 'column',
  content: 'block+',
  isolating: true,
  parseHTML: () => [{ tag: 'div[data-type="column"]' }],
  renderHTML: () => ['div', { 'data-type': 'column' }, 0],
})

export const columnNodes = [MultiColumn, Column]
