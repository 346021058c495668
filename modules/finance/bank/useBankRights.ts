import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

export const useBankRights = () => ({ canEdit: useModuleAccess().canAccess('finance', 'contribute') })
