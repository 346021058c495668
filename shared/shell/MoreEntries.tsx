import { useMutation, useQueryClient } from '@tanstack/react-query'
import { ChevronRight, Pin } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { isUnused } from '~/shared/nav/arrangedSections'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { arrangementOf } from '~/shared/nav/groupNavItemsForCustomisation'
import { navItemId } from '~/shared/nav/navItems'
import { IconButton } from '~/shared/ui/IconButton'
import { PanelEntry } from './PanelEntry'

type Props = {
  entries: OfferedEntry[]
  current?: OfferedEntry
  /** There is nothing before it. */
  isAlone?: boolean
}

/** The pages that the workspace does without so far. Each can be kept in the panel, for everybody. */
export function MoreEntries({ entries, current, isAlone = false }: Props) {
  const { t } = useTranslation()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const keep = useMutation({
    mutationFn: async (id: string) => {
      await backendClient.rpc('keep_nav_item', { p_workspace_id: workspaceId, p_nav_item_id: id }).throwOnError()
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
    meta: { failureTitle: t('nav:keepFailed', 'The page could not be kept here') },
  })
  const arrangement = arrangementOf(useCurrentWorkspace().currentMembership?.nav_items ?? [])
  if (entries.length === 0) return null
  const isCurrent = current !== undefined && entries.includes(current)
  const rows = entries.map((entry) => (
    <div key={entry.href} className="group/more flex items-center gap-0.5">
      <div className="min-w-0 flex-1">
        <PanelEntry entry={entry} isCurrent={entry === current} />
      </div>
      {/* What an administrator has put here stays here. */}
      {isUnused(entry, arrangement) && (
        <span className="flex shrink-0 opacity-0 group-focus-within/more:opacity-100 group-hover/more:opacity-100 pointer-coarse:opacity-100">
          <IconButton
            icon={Pin}
            size="xs"
            label={t('nav:keepHere', 'Keep {{page}} here for everyone', {
              page: t(entry.label.key, entry.label.english),
            })}
            disabled={keep.isPending}
            onClick={() => keep.mutate(navItemId(entry))}
          />
        </span>
      )}
    </div>
  ))
  if (isAlone) return rows
  return (
    <details key={String(isCurrent)} open={isCurrent} className="group/rest mt-2">
      <summary className="ring-inset-focus flex h-8 list-none items-center gap-2.5 rounded-md px-2 text-sm text-muted-foreground hover:bg-hover pointer-coarse:h-11 [&::-webkit-details-marker]:hidden">
        <span className="transition-transform duration-base group-open/rest:fold-open">
          <ChevronRight size={16} className="rtl:-scale-x-100" aria-hidden />
        </span>
        {t('nav:more', 'More')}
      </summary>
      {rows}
    </details>
  )
}
