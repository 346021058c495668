import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import type { SharedDesign } from './openShare'

type Props = Pick<SharedDesign, 'name' | 'workspace_name' | 'workspace_logo_url' | 'owner_name'>

/** Over what a link shows: whose it is, what it is called, and what its visitors may do with it. */
export function SharedBar({ design, children }: { design: Props; children?: ReactNode }) {
  const { t } = useTranslation('sharing')
  const { name, workspace_name: workspace, workspace_logo_url: logo, owner_name: owner } = design
  return (
    <header className="on-ink flex h-topbar shrink-0 items-center gap-1 ps-3 pe-2 md:ps-4">
      <Avatar name={workspace} url={logo} isWhole shape="square" size={24} />
      <div className="ms-2 flex min-w-0 flex-1 items-baseline gap-2">
        <h1 className="truncate text-sm font-medium">{name}</h1>
        <p className="hidden truncate text-xs text-muted-foreground sm:block">
          {owner ? t('viewer.owner', '{{owner}}, {{workspace}}', { owner, workspace }) : workspace}
        </p>
      </div>
      {children}
    </header>
  )
}
