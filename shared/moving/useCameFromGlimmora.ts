import { useSyncExternalStore } from 'react'
import { onBackendAuthChange, readBackendAuth } from '~/packages/core/identity/backendAuth'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'

const readUser = () => readBackendAuth().user

/** Whether the person may have something at the sister brand: they came by its way in, or the workspace came over from there. */
export function useCameFromGlimmora(): boolean {
  const user = useSyncExternalStore(onBackendAuthChange, readUser)
  const { currentWorkspace } = useCurrentWorkspace()
  const { from_glimmora, migrated_from_glimmora } = user?.user_metadata ?? {}
  return Boolean(from_glimmora || migrated_from_glimmora || currentWorkspace?.migrated_from_glimmora)
}
