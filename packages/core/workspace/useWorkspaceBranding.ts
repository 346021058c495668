/*
 * Merges the stored branding of the current workspace over names taken from the workspace itself.
 */
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { useCurrentWorkspace } from './useCurrentWorkspace'

/** How the current workspace looks on what it sends and publishes. */
export type WorkspaceBranding = JsonObject & {
  brand_name?: string
  company_name?: string
  logo_url?: string
  primary_color?: string
  accent_color?: string
}

export function useWorkspaceBranding() {
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const { legal_name } = jsonObject(currentWorkspace?.settings.company_details)
  const named = { company_name: legal_name ?? currentWorkspace?.name, brand_name: currentWorkspace?.name }
  // The stored branding is spread last, so its `brand_name` replaces the workspace's name. Without
  // one, a workspace "Nord" with the legal name "Nord AS" gets "Nord" as brand and "Nord AS" as
  // company.
  const branding = { ...named, ...jsonObject(currentWorkspace?.settings.branding) } as WorkspaceBranding
  return { branding, loading }
}
