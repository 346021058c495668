import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useRolePreview } from './rolePreview'

/** What the console shows: all that the person's role opens, or what another role opens while they look at it as that one. */
export function useOperatorAreas(): readonly string[] | undefined {
  const { operatorAreas } = useOmnarContext()
  const { previewAreas } = useRolePreview()
  return operatorAreas && (previewAreas ?? operatorAreas)
}
