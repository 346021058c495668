import { Suspense, useEffect, useState, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { HomeApp } from '~/shared/apps/fetchHomeApps'
import { useShortcut } from '~/shared/ui/useShortcut'
import { onCommandPaletteAsked } from './openCommandPalette'

const loadPalette = () => import('./WorkspacePalette').then((file) => file.WorkspacePalette)
const WorkspacePalette = lazyPart(loadPalette)
const MissingAppDialog = lazyPart(() => import('~/shared/apps/MissingAppDialog').then((file) => file.MissingAppDialog))
const PersonDialog = lazyPart(() => import('~/shared/people/PersonDialog').then((file) => file.PersonDialog))

/** Fetched while the page is idle, so that the first search opens at once. */
export const preparePalette = () => void loadPalette().catch(() => undefined)

/** Answers ⌘K and whoever asks for the palette. */
export function PaletteHost() {
  const [query, setQuery] = useState<string>()
  useEffect(() => onCommandPaletteAsked(setQuery), [])
  useShortcut('⌘K', () => setQuery((open) => (open === undefined ? '' : undefined)))
  const [person, setPerson] = useState<{ id: string; name: string }>()
  const [app, setApp] = useState<HomeApp>()
  return (
    <>
      {query !== undefined && (
        <OpenPalette
          key={query}
          query={query}
          onPerson={setPerson}
          onApp={setApp}
          onClose={() => setQuery(undefined)}
        />
      )}
      <Suspense>{app && <MissingAppDialog app={app} onClose={() => setApp(undefined)} />}</Suspense>
      <Suspense>{person && <PersonDialog person={person} onClose={() => setPerson(undefined)} />}</Suspense>
    </>
  )
}

type OpenProps = Omit<ComponentProps<typeof WorkspacePalette>, 'firstQuery'> & { query: string }

function OpenPalette({ query, ...handlers }: OpenProps) {
  const { t } = useTranslation('common')
  const [typed, setTyped] = useState(query)
  // What is typed while the palette is on its way belongs into its field; the page would take it for shortcuts.
  const typeAhead = (
    <input
      autoFocus
      aria-label={t('palette.label', 'Search or jump to')}
      value={typed}
      onChange={(event) => setTyped(event.target.value)}
      className="sr-only"
    />
  )
  return (
    <Suspense fallback={typeAhead}>
      <WorkspacePalette firstQuery={typed} {...handlers} />
    </Suspense>
  )
}
