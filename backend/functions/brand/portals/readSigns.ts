import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { PortalPage } from '~/packages/core/portals/portal'

const signs = `
  select w.name, w.logo_url, w.brand_logo_url, w.favicon_url, w.brand_favicon_url,
    internal.workspace_signs(w) ->> 'color' as color
  from workspaces w where w.id = $1`

/** The name and the signs by which visitors know whose page it is. */
export async function readSigns(call: FunctionCall, workspaceId: string): Promise<PortalPage['workspace']> {
  const [workspace] = await call.asService((sql) => sql.query<PortalPage['workspace']>(signs, [workspaceId]))
  return workspace ?? { name: '', color: null }
}
