import { defaultPageSettings, type DocumentPageSettings, usualPaper } from '~/modules/documents/services/pageSettings'
import { browserCountry } from '~/packages/core/countries'
import type { Workspace } from '~/packages/core/workspace/workspacesData'
import { jsonObject } from '~/packages/db/jsonObject'

/** How a new document begins: on the paper of the workspace's country. */
export function usualPageSettings(workspace: Workspace | null | undefined): DocumentPageSettings {
  const { country } = jsonObject(workspace?.settings.company_details)
  const named = workspace?.country_code || (typeof country === 'string' && country) || browserCountry()
  const size = usualPaper(named)
  return { ...defaultPageSettings, size, measurementUnit: size === 'letter' ? 'in' : 'cm' }
}
