import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Whether the person runs HR, and so sees what everybody earns and where they live. */
export const useHrRights = () => ({ runsHr: useModuleAccess().canAccess('hr', 'manage') })
