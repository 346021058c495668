import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useShortcut } from '~/shared/ui/useShortcut'
import { onCommandPaletteAsked } from './openCommandPalette'

const loadPalette = () => import('./WorkspacePalette').then((file) => file.WorkspacePalette)
const WorkspacePalette = lazyPart(loadPalette)

/** Fetched while the page is idle, so that the first search opens at once. */
export const preparePalette = () => void loadPalette().catch(() => undefined)

/** Answers ⌘K and whoever asks for the palette. */
export function PaletteHost() {
  const [query, setQuery] = useState<string>()
  useEffect(() => onCommandPaletteAsked(setQuery), [])
  useShortcut('⌘K', () => setQuery((open) => (open === undefined ? '' : undefined)))
  if (query === undefined) return null
  return (
    <Suspense fallback={null}>
      <WorkspacePalette key={query} firstQuery={query} onClose={() => setQuery(undefined)} />
    </Suspense>
  )
}
