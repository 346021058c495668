import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { tilesHere } from './tilesHere'

/** What the workspace begins: not what belongs to an app that is switched off in it. */
export function useTiles() {
  const { isAppEnabled, isLoading } = useModuleAccess()
  return tilesHere.filter(({ appId }) => !appId || isLoading || isAppEnabled(appId))
}
