import { expect, it } from 'vitest'
import { isItem, isSection, shownEntries, type MenuEntry } from './menuEntries'

const item = (label: string): MenuEntry => ({ label })
const drawn = (entries: MenuEntry[], search?: string) =>
  shownEntries(entries, search).map((entry) => {
    if (entry === 'line') return '—'
    if (isSection(entry)) return entry.section
    return isItem(entry) ? entry.label : `# ${entry.heading}`
  })

it.each<[string, MenuEntry[], string[]]>([
  [
    'a line that parts nothing',
    ['line', item('Rename'), 'line', false, 'line', item('Delete'), 'line'],
    ['Rename', '—', 'Delete'],
  ],
  [
    'a heading over nothing',
    [item('Rename'), { heading: 'Rows' }, null, { heading: 'Theme' }, item('Dark')],
    ['Rename', '# Theme', 'Dark'],
  ],
  ['nothing around a part that is still to come', ['line', { section: '…' }, 'line', item('Team')], ['…', '—', 'Team']],
  ['a heading before a line', [{ heading: 'Rows' }, 'line', item('Delete'), { heading: 'Theme' }], ['Delete']],
])('leaves out %s', (_, entries, expected) => {
  expect(drawn(entries)).toEqual(expected)
})

it('finds entries by a part of their name or of the words below it, without lines and headings', () => {
  const stand: MenuEntry = { label: 'Stand', text: 'Where we sell at fairs' }
  expect(
    drawn([{ heading: 'Folders' }, item('Spring fair'), 'line', item('Affairs'), item('Kilns'), stand], ' FAIR '),
  ).toEqual(['Spring fair', 'Affairs', 'Stand'])
})
