import { useLocation, useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useFeatures } from '~/shared/nav/featureContext'
import { addressOfPage } from '~/shared/nav/pageLeft'

/** Where designs open, and where projects of all kinds without an editor learn that there is none yet. */
export const designAddress = (id: string): string => `/create/editor?design=${encodeURIComponent(id)}`

/** Leads back from there to a page, if one is named. */
export const withBack = (address: string, page: string | null): string =>
  page ? `${address}&back=${encodeURIComponent(page)}` : address

/**
 * Where a project opens, by its kind or by another name that older rows have for it. The address names the workspace, which is
 * the open one unless told otherwise.
 */
export function useEditorAddress() {
  const { editors } = useFeatures()
  const current = useWorkspaceId()
  return (id: string, type: string | null | undefined, workspaceId = current): string => {
    // The id goes where the editor's address leaves a value open.
    const address = editors[type ?? '']?.replace(/=(?=&|$)/, () => `=${encodeURIComponent(id)}`) ?? designAddress(id)
    return workspaceId ? `${address}&wsid=${workspaceId}` : address
  }
}

/** Where a link on this page leads to a project, and from there back to the page, also in another tab. */
export function useProjectAddress() {
  const addressOf = useEditorAddress()
  const page = addressOfPage(useLocation())
  return (...project: Parameters<typeof addressOf>): string => withBack(addressOf(...project), page)
}

/** Opens a project in its editor, where a link cannot. */
export function useOpenProjectByType() {
  const navigate = useNavigate()
  const addressOf = useProjectAddress()
  return (id: string, type: string | null | undefined) => void navigate(addressOf(id, type))
}
