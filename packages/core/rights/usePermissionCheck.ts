import { useMemberLevels } from './useMemberLevels'

/** `can('manage_finance')`: whether the signed-in person may do something in the current workspace. */
export function usePermissionCheck() {
  const { can, loading } = useMemberLevels()
  return { can, loading }
}
