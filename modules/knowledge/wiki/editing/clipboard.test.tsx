import { expect, it } from 'vitest'
import { readClipboard } from './clipboard'

it('makes blocks of a text that was written as Markdown, and leaves other lines as they are', async () => {
  const text = 'Fire **slowly**.\n\n## Firing\n\n- [x] load\n- [ ] fire\n\n```\ncone  6\n```'
  expect(await readClipboard({ own: '', html: '', text })).toEqual([
    { block_type: 'paragraph', content: { text: 'Fire slowly.', marks: [{ kind: 'bold', from: 5, to: 11 }] } },
    { block_type: 'heading2', content: { text: 'Firing' } },
    { block_type: 'checklist', content: { text: 'load', checked: true }, below: [] },
    { block_type: 'checklist', content: { text: 'fire', checked: false }, below: [] },
    { block_type: 'code', content: { text: 'cone  6' } },
  ])
  expect(await readClipboard({ own: '', html: '', text: '2 * 3 * 4' })).toEqual([
    { block_type: 'paragraph', content: { text: '2 * 3 * 4' } },
  ])
})
