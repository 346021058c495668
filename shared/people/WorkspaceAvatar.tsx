import { workspaceSigns, type WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { Avatar, type AvatarSize } from '~/shared/ui/Avatar'

/** The small sign of a workspace, else its logo, else its initials. */
export function WorkspaceAvatar({
  workspace,
  size = 20,
}: {
  workspace: WorkspaceSigns & { name: string }
  size?: AvatarSize
}) {
  const { sign, logo } = workspaceSigns(workspace)
  return <Avatar name={workspace.name} url={sign || logo} isWhole={!sign} size={size} shape="square" />
}
