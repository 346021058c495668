import { Handshake, Landmark, MessageCircle, Shapes, Store, SwatchBook, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'
import type { ResolvedOnboardingFlow } from './resolvedFlow'

export type ModuleTile = { id: string; icon: LucideIcon; tone: Tone; label: Text }

/** What the product is made of, for people who don't know it yet. */
export const moduleTiles: ModuleTile[] = [
  { id: 'create', icon: Shapes, tone: 'purple', label: text('onboarding:tile.create', 'Designs and documents') },
  { id: 'brand', icon: SwatchBook, tone: 'pink', label: text('onboarding:tile.brand', 'Brand and files') },
  { id: 'customers', icon: Handshake, tone: 'blue', label: text('onboarding:tile.customers', 'Customers') },
  { id: 'operations', icon: Landmark, tone: 'green', label: text('onboarding:tile.operations', 'Books and people') },
  { id: 'retail', icon: Store, tone: 'orange', label: text('onboarding:tile.retail', 'Shop') },
  { id: 'work', icon: MessageCircle, tone: 'teal', label: text('onboarding:tile.work', 'Chat, mail and meetings') },
]

/** The tile under which the apps of a category are shown. */
const tileOfCategory: Record<string, string | undefined> = {
  create: 'create',
  brand: 'brand',
  customers: 'customers',
  operations: 'operations',
  retail: 'retail',
  work: 'work',
}

/** The tiles that a flow wants to show; undefined leaves it to the screen. */
export function tilesOfFlow(flow: ResolvedOnboardingFlow | undefined): ModuleTile[] | undefined {
  const { source, include } = flow?.definition.moduleTiles ?? {}
  const wanted =
    include ?? (source === 'preset-apps' ? flow?.appCategories?.map((category) => tileOfCategory[category]) : undefined)
  const tiles = moduleTiles.filter(({ id }) => wanted?.includes(id))
  return tiles.length > 0 ? tiles : undefined
}
