import type { ReactNode } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { classes } from '~/shared/ui/classes'
import type { SharedDesign } from './openShare'

type Props = Pick<SharedDesign, 'name' | 'workspace' | 'owner_name' | 'owner_address'>

/** Whose something is, and where else they show what they make. */
export function MadeBy({ design }: { design: Omit<Props, 'name'> }) {
  const { t } = useTranslation('sharing')
  const { workspace, owner_name: owner, owner_address: address } = design
  if (owner && address)
    return (
      <a href={`/p/by/${address}`} className="hover:text-foreground hover:underline">
        {t('viewer.madeBy', 'Made by {{owner}}', { owner })}
      </a>
    )
  return owner ? (
    t('viewer.owner', '{{owner}}, {{workspace}}', { owner, workspace: workspace.name })
  ) : (
    <bdi>{inLine(workspace.name)}</bdi>
  )
}

/** Over what a link shows: whose it is, what it is called, and what its visitors may do with it. */
export function SharedBar({ design, children }: { design: Props; children?: ReactNode }) {
  const { name, workspace, owner_address: address } = design
  return (
    <header className="on-ink flex h-topbar shrink-0 items-center gap-1 ps-3 pe-2 md:ps-4">
      <WorkspaceAvatar workspace={workspace} size={24} />
      <div
        className={classes(
          'ms-2 flex min-w-0 flex-1',
          address ? 'flex-col sm:flex-row sm:items-baseline sm:gap-2' : 'items-baseline gap-2',
        )}
      >
        <h1 dir="auto" className="max-w-full self-start truncate text-sm font-medium sm:self-auto">
          {name}
        </h1>
        <p className={classes('truncate text-xs text-muted-foreground', !address && 'hidden sm:block')}>
          <MadeBy design={design} />
        </p>
      </div>
      {children}
    </header>
  )
}
