/*
 * Shows a short line with how much of the knowledge the AI has taken in and which bots use the
 * open folder. The counts come from useFolders and the bots from a separate query, so the line can
 * appear before the names do.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Bot, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { folderBotLinksQuery } from './documentsData'
import { useFolders } from './useFolders'

/** How many documents the AI knows, and which assistants answer from the open folder. */
export function KnownByAi({ folderId }: { folderId: string | undefined }) {
  const { t } = useTranslation('kb')
  // Neither number depends on the open folder: with 3 known of 5, every folder shows 3 of 5.
  const { total, known } = useFolders()
  const { data: links } = useQuery(folderBotLinksQuery(useWorkspaceId()))
  // A pending query and a folder without links both give an empty list, which leaves out the part
  // about bots.
  const bots = links?.get(folderId ?? '')?.map(({ botName }) => botName) ?? []
  // Stands after the hooks, which must run on each render, and avoids a line saying 0 of 0.
  if (total === 0) return null
  return (
    <span className="hidden items-center gap-2 text-sm whitespace-nowrap text-muted-foreground sm:flex">
      {bots.length > 0 && (
        <>
          <Bot size={16} aria-hidden />
          {t('usedByBots', 'Used by {{names}}', { names: bots.join(comma()) })}
          <span className="mx-1 h-5 w-px bg-border" />
        </>
      )}
      <span data-ai className="flex items-center gap-2">
        <Sparkles size={16} className="text-purple-text" aria-hidden />
        {t('known', 'The AI knows {{known}} of {{total}} documents', { known, total })}
      </span>
    </span>
  )
}
