import type { Offers } from '~/shared/nav/featureContext'

/** Apps that have something to show: the catalogue also names those that this application does not hold. */
export function offeredAppIds({ navigation, tiles, actions, create }: Offers): Set<string> {
  return new Set([navigation, tiles, actions, create].flat().flatMap(({ appId }) => appId ?? []))
}
