import type { ReactNode } from 'react'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { brandRules } from '~/shared/brand/brandRules'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'

type Props = {
  /** Of the window. */
  title: string
  workspace: WorkspaceSigns & { name: string }
  color: string | null
  /** At the end of the header. */
  actions?: ReactNode
  /** On for pages that search engines may list. */
  isPublic?: boolean
  children: ReactNode
}

/** A page for customers, in the name and the colour of the workspace that they deal with. */
export const CustomerFrame = ({ title, workspace, color, actions, isPublic, children }: Props) => (
  <div className="flex min-h-dvh flex-col bg-background">
    <title>{title}</title>
    {!isPublic && <meta name="robots" content="noindex" />}
    {color && <style>{brandRules(color)}</style>}
    <header className="flex h-14 shrink-0 items-center gap-2 border-b bg-card px-4 md:px-6">
      <WorkspaceAvatar workspace={workspace} size={24} />
      <p className="min-w-0 flex-1 truncate text-sm font-semibold">{workspace.name}</p>
      {actions}
    </header>
    {children}
  </div>
)
