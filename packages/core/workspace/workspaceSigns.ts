export type WorkspaceSigns = {
  brand_favicon_url?: string | null
  favicon_url?: string | null
  brand_logo_url?: string | null
  logo_url?: string | null
  /** The logo for dark grounds. */
  dark_logo_url?: string | null
  color?: string | null
  /** Where it is at home, by its code or its name: phone numbers without a prefix are from there. */
  country?: string | null
}

const firstOf = (...addresses: (string | null | undefined)[]) =>
  addresses.map((address) => address?.trim()).find((address) => address !== '' && address !== undefined)

/** The small sign of a workspace and its logo. What it set itself goes before what its brand brought along. */
export const workspaceSigns = (workspace: WorkspaceSigns) => ({
  sign: firstOf(workspace.brand_favicon_url, workspace.favicon_url),
  logo: firstOf(workspace.brand_logo_url, workspace.logo_url),
})
