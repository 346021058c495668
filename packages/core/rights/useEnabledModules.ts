import { moduleApps, moduleKeys, type ModuleKey } from './modulePermissions'
import { useModuleAccess } from './useModuleAccess'

/** The modules of which the current workspace uses anything. Those without apps of their own always count. */
export function useEnabledModules() {
  const { apps, isLoading, isAppEnabled } = useModuleAccess()
  const isOn = (key: ModuleKey) => isLoading || (moduleApps[key]?.some(isAppEnabled) ?? true)
  const enabledModules = new Set(moduleKeys.filter(isOn))
  return {
    enabledModules,
    isLoading,
    isModuleEnabled: (key: ModuleKey) => enabledModules.has(key),
    hasAnyBundleData: (apps?.size ?? 0) > 0,
  }
}
