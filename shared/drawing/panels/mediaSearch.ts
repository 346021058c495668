import { useEffect, useState } from 'react'
import { createObservable, useObservable } from '~/shared/editor/observable'
import { useSettledText } from '~/shared/records/useSettledText'

export type MediaKind = 'pictures' | 'videos'
type Search = { words: string; kind: MediaKind }

/** Another place with pictures and films, where the same words may find something. */
export type OtherSource = { name: string; open: () => void }

/** What another panel was asked to look for, until it does. */
const handedOn = createObservable<Search | undefined>(undefined)

/** Opens another source, which then looks for the same words. */
export function searchOn({ open }: OtherSource, search: Search): void {
  open()
  handedOn.set(search)
}

/** What a panel shows: what it was opened for, then what the person chooses. */
export function useShownPart<Part extends string>(first: Part): [Part | MediaKind, (part: Part | MediaKind) => void] {
  const asked = useObservable(handedOn)
  const [known, setKnown] = useState(asked)
  const [part, setPart] = useState<Part | MediaKind>(asked?.kind ?? first)
  if (asked && asked !== known) {
    setKnown(asked)
    setPart(asked.kind)
  }
  return [part, setPart]
}

export function useMediaSearch() {
  const asked = useObservable(handedOn)
  const [known, setKnown] = useState(asked)
  const [search, setSearch] = useState(asked?.words ?? '')
  if (asked && asked !== known) {
    setKnown(asked)
    setSearch(asked.words)
  }
  useEffect(() => {
    if (asked) handedOn.set(undefined)
  }, [asked])
  return { words: search.trim(), typing: useSettledText(search, setSearch) }
}
