import { useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { filmTile } from './editorTiles'
import { StartTile, tileFrame } from './StartTile'

/** Films the screen for the team. */
export function FilmTile() {
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const record = async () => {
    const { recordForTeam } = await import('./recordForTeam')
    recordForTeam({ workspaceId, userId, queryClient, navigate })
  }
  return (
    <button type="button" onClick={() => void record()} className={tileFrame}>
      <StartTile tile={filmTile} />
    </button>
  )
}
