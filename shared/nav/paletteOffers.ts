import type { LucideIcon } from 'lucide-react'
import { createContext, use, useEffect, useEffectEvent } from 'react'

export type PaletteOffer = {
  heading: string
  items: { id: string; label: string; note?: string; icon: LucideIcon; href: string }[]
}

/** What is typed in the command palette, and how parts of features add what they find. */
export const PaletteOffers = createContext<{ query: string; offer: (offer: PaletteOffer) => void }>({
  query: '',
  offer: () => undefined,
})

/** Adds a group to the open palette. What has the id of a found record takes its place. */
export function usePaletteOffer(group: PaletteOffer): void {
  const { offer } = use(PaletteOffers)
  const tell = useEffectEvent(() => offer(group))
  const content = JSON.stringify([group.heading, group.items.map(({ id, label, note }) => [id, label, note])])
  useEffect(() => tell(), [content])
}
