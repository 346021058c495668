import { browserCountry } from '~/packages/core/countries'
import { usualPaper } from '~/packages/core/documents/usualPaper'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import type { Workspace } from '~/packages/core/workspace/workspacesData'
import { defaultPageSettings, type DocumentPageSettings } from '~/shared/writing/document/pageSettings'

/** How a new document begins: on the paper of the workspace's country. */
export function usualPageSettings(workspace: Workspace | null | undefined): DocumentPageSettings {
  const size = usualPaper(countryOfWorkspace(workspace) ?? browserCountry())
  return { ...defaultPageSettings, size, measurementUnit: size === 'letter' ? 'in' : 'cm' }
}
