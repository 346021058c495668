import { moduleApps, moduleKeys, type ModuleKey } from './modulePermissions'
import { useModuleAccess } from './useModuleAccess'

/** The modules of which the current workspace uses anything. Those without apps of their own always count. */
export function useEnabledModules() {
  const { apps, isLoading, isAppEnabled } = useModuleAccess()
  const isOn = (key: ModuleKey) => isLoading || (moduleApps[key]?.some(isAppEnabled) ?? true)
  const enabledModules = new Set(moduleKeys.filter(isOn))
  const hasModule = (key: ModuleKey) => enabledModules.has(key)
  return {
    enabledModules,
    /** Used or not. */
    allModules: moduleKeys,
    isLoading,
    isModuleEnabled: hasModule,
    hasModule,
    hasAnyBundleData: (apps?.size ?? 0) > 0,
  }
}
