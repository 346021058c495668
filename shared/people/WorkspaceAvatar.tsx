import type { Workspace } from '~/packages/core/workspace/workspacesData'
import { Avatar, type AvatarSize } from '~/shared/ui/Avatar'

type Signs = Pick<Workspace, 'name' | 'brand_favicon_url' | 'favicon_url' | 'brand_logo_url' | 'logo_url'>

/** The small sign of a workspace, else its logo, else its initials. */
export function WorkspaceAvatar({ workspace, size = 20 }: { workspace: Signs; size?: AvatarSize }) {
  const sign = workspace.brand_favicon_url || workspace.favicon_url
  const logo = workspace.brand_logo_url || workspace.logo_url
  return <Avatar name={workspace.name} url={sign || logo} isWhole={!sign} size={size} shape="square" />
}
