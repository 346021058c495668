import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { customerModules } from './notifications'

/** Whether the person works with customers at all. */
export function useCustomerAccess(): boolean {
  const { canAccess } = useModuleAccess()
  return customerModules.some((module) => canAccess(module, 'view'))
}
