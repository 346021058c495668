import { aiFlag } from './featureFlags'
import { useModuleAccess } from './useModuleAccess'

/** Whether anything that asks AI is offered: operators may have switched it off in the workspace. */
export const useHasAi = (): boolean => useModuleAccess().featureVisibility[aiFlag] !== false
