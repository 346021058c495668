import { useUserRole } from './useUserRole'

export function useIsWorkspaceAdmin() {
  const { isAdmin, loading } = useUserRole()
  return { isAdmin, loading }
}
