import { defaultPageSettings, type DocumentPageSettings, usualPaper } from '~/shared/writing/document/pageSettings'
import { browserCountry } from '~/packages/core/countries'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import type { Workspace } from '~/packages/core/workspace/workspacesData'

/** How a new document begins: on the paper of the workspace's country. */
export function usualPageSettings(workspace: Workspace | null | undefined): DocumentPageSettings {
  const size = usualPaper(countryOfWorkspace(workspace) ?? browserCountry())
  return { ...defaultPageSettings, size, measurementUnit: size === 'letter' ? 'in' : 'cm' }
}
