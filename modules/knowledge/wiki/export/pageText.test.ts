import { expect, it } from 'vitest'
import { blockToMarkdown, type PageBlock, pageToMarkdown, pageToText } from './pageText'

const block = (block_type: string, content: PageBlock['content'], children: PageBlock[] = []): PageBlock => ({
  block_type,
  content,
  children,
})
const plan = [
  block('heading1', { text: 'Goals' }),
  block('bullet_list', { text: 'one' }),
  block('bullet_list', { text: 'two' }),
  block('paragraph', { text: 'End' }),
  block('paragraph', { text: '' }),
]

it('writes a page as Markdown and as text', () => {
  expect(pageToMarkdown('Plan', plan)).toBe('# Plan\n\n# Goals\n\n- one\n- two\n\nEnd\n')
  expect(pageToText('Plan', plan)).toBe('Plan\n====\n\n\nGoals\n\none\n\ntwo\n\nEnd')
})

it('leaves out no level of a list, no table and no caption', () => {
  const deep = block('bullet_list', { text: 'a' }, [
    block('numbered_list', { text: 'b' }, [block('checklist', { text: 'c' }), block('paragraph', { text: 'd' })]),
  ])
  const table = block('table', { headers: ['Glaze', 'Cone'], rows: [['Blue', '6']] })
  const picture = block('picture', { path: 'x', caption: 'Five coats' })
  expect(pageToMarkdown('Kiln', [deep, table, picture])).toBe(
    '# Kiln\n\n- a\n  1. b\n     - [ ] c\n\n     d\n\nGlaze\tCone\n\nBlue\t6\n\nFive coats\n',
  )
  expect(pageToText('Kiln', [deep, picture])).toBe('Kiln\n====\n\n\na\n\n  b\n\n    c\n\n    d\n\nFive coats')
})

it('says what was struck out, and where links lead', () => {
  const price = block('paragraph', {
    text: 'Now 450 500 kr, see the list of kiln.example',
    marks: [
      { from: 3, to: 8, kind: 'strikethrough' },
      { from: 8, to: 14, kind: 'bold' },
      { from: 20, to: 28, kind: 'link', link: 'https://kiln.example/a(1)' },
      { from: 24, to: 28, kind: 'italic' },
      { from: 32, to: 44, kind: 'link', link: 'https://kiln.example' },
    ],
  })
  expect(pageToMarkdown('P', [price])).toBe(
    '# P\n\nNow ~~450~~ **500 kr**, see [the *list*](<https://kiln.example/a(1)>) of [kiln.example](https://kiln.example)\n',
  )
  expect(pageToText('P', [price])).toContain(
    'Now ~~450~~ 500 kr, see the list (https://kiln.example/a(1)) of kiln.example',
  )
})

it.each([
  [{ block_type: 'heading_4', content: { text: 'x' } }, '#### x'],
  [{ block_type: 'bullet', content: 'x', indent_level: 9 }, `${' '.repeat(12)}- x`],
  [{ block_type: 'numbered', content: { value: 'x' }, indent_level: -1 }, '1. x'],
  [{ block_type: 'code', content: { markdown: 'x' } }, '```\nx\n```'],
  [{ block_type: 'heading1', content: { text: 'x' } }, 'x'],
  [{ block_type: null, content: {} }, ''],
])('writes one block: %j', (one, expected) => {
  expect(blockToMarkdown(one)).toBe(expected)
})
