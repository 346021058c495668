/*
 * Checks how FileQueue treats a saved file when its query delivers new data. The query is a plain
 * object, so each rerender plays the part of a refetch, and the child is a single button that
 * reports a saved title.
 */
import { QueryClient, QueryClientProvider, type UseQueryResult } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { FileQueue } from './FileQueue'

/**
 * Starts without a title, which is also the state that an undo brings back.
 */
const before = { id: 'kiln', name: 'kiln.csv', type: 'document', title: null, updated_at: '1' } as LibraryFile

it('brings a file that was saved back only when its change is undone', () => {
  const client = new QueryClient()
  const shown = (file: LibraryFile) => (
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <FileQueue
          query={{ data: [file], isSuccess: true, status: 'success' } as UseQueryResult<LibraryFile[]>}
          done={{ title: 'All done', text: '' }}
        >
          {(_file, next) => <button onClick={() => next({ title: 'Kiln' })}>Save</button>}
        </FileQueue>
      </MemoryRouter>
    </QueryClientProvider>
  )
  const { rerender } = render(shown(before))
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  // It still lacks tags, so the server goes on naming it.
  rerender(shown({ ...before, title: 'Kiln', updated_at: '2' }))
  // The saved title still matches, so the file stays away although updated_at went from 1 to 2.
  expect(screen.getByText('All done')).toBeTruthy()
  // The title is null again and no longer equals the "Kiln" that was recorded, so the file
  // returns.
  rerender(shown({ ...before, updated_at: '3' }))
  expect(screen.getByRole('button', { name: 'Save' })).toBeTruthy()
})
