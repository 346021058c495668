import { createContext, useContext, type ComponentType } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type {
  CreateEntry,
  Feature,
  FeaturePart,
  FeatureRoute,
  NavigationEntry,
  NewRecordProps,
  PartProps,
} from './feature'

/** An entry of the navigation whose count can be drawn. */
export type OfferedEntry = NavigationEntry & { Count?: ComponentType }
export type OfferedPart = FeaturePart & { Part: ComponentType<PartProps> }
export type OfferedCreateEntry = CreateEntry & { Dialog?: ComponentType<NewRecordProps> }
export type Offers = Omit<Required<Feature>, 'navigation' | 'parts' | 'create'> & {
  create: OfferedCreateEntry[]
  navigation: OfferedEntry[]
  parts: OfferedPart[]
  /** Load the code of the pages that can be used without a connection. */
  offlineScreens: FeatureRoute['screen'][]
}

/** Everything that features offer, each kind in one list and in its order. */
export function offersOf(features: Feature[]): Offers {
  const inOrder = <Offer extends { order: number }>(offers: Offer[]) => offers.toSorted((a, b) => a.order - b.order)
  return {
    routes: features.flatMap((feature) => feature.routes ?? []),
    navigation: inOrder(features.flatMap((feature) => feature.navigation ?? [])).map((entry) => ({
      ...entry,
      Count: entry.count && lazyPart(entry.count),
    })),
    actions: features.flatMap((feature) => feature.actions ?? []),
    create: inOrder(features.flatMap((feature) => feature.create ?? [])).map((entry) => ({
      ...entry,
      Dialog: entry.dialog && lazyPart(entry.dialog),
    })),
    tiles: inOrder(features.flatMap((feature) => feature.tiles ?? [])),
    records: features.flatMap((feature) => feature.records ?? []),
    live: features.flatMap((feature) => feature.live ?? []),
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

/** What all features offer; filter it by `useNavVisibility` before it is shown. */
export const useFeatures = () => useContext(FeatureContext)
