import type { LucideIcon } from 'lucide-react'
import { createContext, useContext, useEffect, type ComponentType } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type {
  CreateEntry,
  Feature,
  FeaturePart,
  FeatureRoute,
  NavigationEntry,
  NewRecordProps,
  PartProps,
  RecordKind,
} from './feature'

/** Icons arrive a moment after the first page. */
type LateIcon<Offer extends { icon: LucideIcon }> = Omit<Offer, 'icon'> & { icon?: LucideIcon }
/** An entry of the navigation with what can be drawn beside it, below it and in its place. */
export type OfferedEntry = LateIcon<NavigationEntry> & {
  Count?: ComponentType
  Below?: ComponentType
  Panel?: ComponentType
}
export type OfferedRecord = Pick<RecordKind, 'kind' | 'href'> & Partial<RecordKind>
export type OfferedPart = FeaturePart & { Part: ComponentType<PartProps> }
export type OfferedCreateEntry = CreateEntry & { Dialog?: ComponentType<NewRecordProps> }
export type Offers = Omit<
  Required<Feature>,
  'navigation' | 'parts' | 'create' | 'records' | 'projects' | 'setup' | 'help'
> & {
  create: OfferedCreateEntry[]
  navigation: OfferedEntry[]
  parts: OfferedPart[]
  records: OfferedRecord[]
  /** Load the code of the pages that can be used without a connection. */
  offlineScreens: FeatureRoute['screen'][]
  /** Fetches what is not here yet; absent once everything is. */
  complete?: () => void
}

const inOrder = <Offer extends { order: number }>(offers: Offer[]) => offers.toSorted((a, b) => a.order - b.order)

/** Everything that features offer, each kind in one list and in its order. */
export function offersOf(features: Feature[]): Offers {
  return {
    routes: features.flatMap((feature) => feature.routes ?? []),
    navigation: inOrder(features.flatMap((feature) => feature.navigation ?? [])).map((entry) => ({
      ...entry,
      Count: entry.count && lazyPart(entry.count),
      Below: entry.below && lazyPart(entry.below),
      Panel: entry.panel && lazyPart(entry.panel),
    })),
    actions: features.flatMap((feature) => feature.actions ?? []),
    create: inOrder(features.flatMap((feature) => feature.create ?? [])).map((entry) => ({
      ...entry,
      Dialog: entry.dialog && lazyPart(entry.dialog),
    })),
    tiles: inOrder(features.flatMap((feature) => feature.tiles ?? [])),
    records: features.flatMap((feature) => feature.records ?? []),
    live: features.flatMap((feature) => feature.live ?? []),
    connections: features.flatMap((feature) => feature.connections ?? []),
    areas: features.flatMap((feature) => feature.areas ?? []),
    editors: Object.assign({}, ...features.map((feature) => feature.editors)),
    fields: Object.assign({}, ...features.map((feature) => feature.fields)),
    timeline: Object.assign({}, ...features.map((feature) => feature.timeline)),
    log: Object.assign({}, ...features.map((feature) => feature.log)),
    offline: features.flatMap((feature) => feature.offline ?? []),
    offlineScreens: features
      .filter((feature) => feature.offline)
      .flatMap(({ routes = [] }) => routes.map(({ screen }) => screen)),
    parts: inOrder(features.flatMap((feature) => feature.parts ?? [])).map((offer) => ({
      ...offer,
      Part: lazyPart(offer.part),
    })),
  }
}

export const FeatureContext = createContext<Offers>(offersOf([]))

/**
 * What all features offer; filter it by `useNavVisibility` before it is shown. With the first page there are routes,
 * addresses of records and the navigation, all else follows a moment later.
 */
export const useFeatures = () => useContext(FeatureContext)

/** The same for what can't wait for that moment. */
export function useAllFeatures(isWanted = true): Offers {
  const offers = useFeatures()
  const { complete } = offers
  useEffect(() => {
    if (isWanted) complete?.()
  }, [isWanted, complete])
  return offers
}
