import { useEffect } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { endVote, useVote, votesEach } from './session'
import { VotesLeftBanner } from './VotesLeftBanner'
import { useVotesUsed } from './voting'

/** The vote that is under way, for each with their own votes. Whoever began it ends it. */
export function BoardVote() {
  const { t } = useTranslation('editor')
  const { design, hasAccount } = useCanvasEditor()
  const userId = useUserId()
  const vote = useVote(design)
  const votesUsed = useVotesUsed(design, vote, userId)
  const voteId = vote?.id
  // What was a vote would be a stamp from now on.
  useEffect(() => {
    if (!voteId) return undefined
    return () => {
      if (design.state.get().tool === 'stamp') design.update({ tool: 'select' })
    }
  }, [design, voteId])
  const canVote = hasAccount && !design.isReadOnly
  return (
    <VotesLeftBanner
      active={!!vote && canVote}
      maxVotes={vote?.votes ?? votesEach}
      votesUsed={votesUsed}
      onOpen={() => design.update({ tool: 'stamp', selectedIds: [] })}
    >
      {vote?.startedBy === userId && (
        <Button size="sm" onClick={() => endVote(design)}>
          {t('whiteboard.endVote', 'End vote')}
        </Button>
      )}
    </VotesLeftBanner>
  )
}
