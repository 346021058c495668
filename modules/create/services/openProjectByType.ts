import { useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useFeatures } from '~/shared/nav/featureContext'

/** Where designs open, and where projects of all kinds without an editor learn that there is none yet. */
export const designAddress = (id: string): string => `/create/editor?design=${encodeURIComponent(id)}`

/**
 * Where a link to a project leads, by its kind or by another name that older rows have for it. It names the workspace,
 * which is the open one unless told otherwise.
 */
export function useProjectAddress() {
  const { editors } = useFeatures()
  const current = useWorkspaceId()
  return (id: string, type: string | null | undefined, workspaceId = current): string => {
    // The id goes where the editor's address leaves a value open.
    const address = editors[type ?? '']?.replace(/=(?=&|$)/, () => `=${encodeURIComponent(id)}`) ?? designAddress(id)
    return workspaceId ? `${address}&wsid=${workspaceId}` : address
  }
}

/** Opens a project in its editor, where a link cannot. */
export function useOpenProjectByType() {
  const navigate = useNavigate()
  const addressOf = useProjectAddress()
  return (id: string, type: string | null | undefined) => void navigate(addressOf(id, type))
}
