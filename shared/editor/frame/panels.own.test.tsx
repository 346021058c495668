import { act, fireEvent, render, screen } from '@testing-library/react'
import { Box } from 'lucide-react'
import { expect, it, vi } from 'vitest'
import { text } from '~/packages/core/text'
import { editorPanel } from './editorPanel'
import { PanelContent } from './SidePanel'
import { fittingEntries } from './useVisibleItemCount'

it.each([
  [500, 12, 12],
  [480, 12, 12],
  [479, 12, 10],
  [30, 12, 0],
  [0, 12, 12],
])('shows in a rail of %d px of %d entries %d, and the others behind one of their own', (room, total, shown) => {
  expect(fittingEntries(room, total)).toBe(shown)
})

it('keeps a failure within its panel, and draws the panel again when asked', async () => {
  vi.spyOn(console, 'error').mockReturnValue(undefined)
  // Failures are told to the server.
  vi.stubGlobal('fetch', async () => new Response('{}'))
  let isBroken = true
  const Part = () => {
    if (isBroken) throw new Error('Broken')
    return <p>Here again</p>
  }
  const panel = editorPanel({
    id: 'part',
    order: 1,
    icon: Box,
    label: text('editor:part', 'Part'),
    load: async () => Part,
  })
  await act(async () => render(<PanelContent title="Part" panel={panel} />))
  await screen.findByText('This panel ran into an issue')
  isBroken = false
  fireEvent.click(screen.getByRole('button', { name: 'Retry' }))
  await screen.findByText('Here again')
})
