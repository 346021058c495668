/*
 * Opens pictures of several kinds and checks which editor address they lead to, and whether the
 * same file counts as one that can be resized.
 */
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it } from 'vitest'
import { canBeResized } from './downloads'
import type { LibraryFile } from './libraryFile'
import { useOpenInEditor } from './useOpenInEditor'

const inRouter = ({ children }: { children: ReactNode }) => <MemoryRouter>{children}</MemoryRouter>

// Each row gives name, MIME type, expected path and whether it can be resized. The SVG shows that
// the two answers are independent: it opens in the design editor but is not resized.
it.each([
  ['cup.jpg', 'image/jpeg', '/create/editor', true],
  ['cup.psd', 'image/vnd.adobe.photoshop', '/create/photo-editor', false],
  // Some systems don't know what such a file is.
  ['cup.psd', '', '/create/photo-editor', false],
  ['logo.svg', 'image/svg+xml', '/create/editor', false],
])('opens %s (%s) in the editor that reads it', (name, mimeType, address, isResized) => {
  const metadata = { mimeType, storageKey: name } as LibraryFile['metadata']
  const file = { id: 'cup', workspace_id: 'studio', name, type: 'image', metadata } as LibraryFile
  // Both hooks share one render, so the location read is that of the router in which the opener
  // navigates.
  const { result } = renderHook(() => ({ open: useOpenInEditor(), at: useLocation() }), { wrapper: inRouter })
  act(() => result.current.open(file))
  expect(result.current.at.pathname).toBe(address)
  expect(canBeResized(file)).toBe(isResized)
})
