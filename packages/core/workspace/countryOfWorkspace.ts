import { countryCode } from '~/packages/core/countries'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Workspace } from './workspacesData'

/** The code of the country in which a company is at home; nothing where it says none. */
export function countryOfWorkspace(
  workspace: Pick<Workspace, 'country_code' | 'settings'> | null | undefined,
): string | undefined {
  const { country } = jsonObject(workspace?.settings.company_details)
  return workspace?.country_code || (typeof country === 'string' ? countryCode(country) : undefined)
}
