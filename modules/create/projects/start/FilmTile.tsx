import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { fileAddress } from '~/modules/files/services/libraryFile'
import type { UploadItem } from '~/modules/files/services/upload/uploadQueue'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { recordFilm } from '~/shared/recording/recordFilm'
import { showToast } from '~/shared/ui/showToast'
import { filmTile } from './editorTiles'
import { StartTile, tileFrame } from './StartTile'

/** As much as the storage takes of one file, in bytes. */
const largest = 1990 * 1024 ** 2

/** Films the screen, and puts the film among the files of the workspace. */
export function FilmTile() {
  const { t } = useTranslation('projects')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const navigate = useNavigate()

  const record = () => {
    const id = crypto.randomUUID()
    /** Tried again it is still the same file. */
    let item: UploadItem | undefined
    void recordFilm({
      action: t('start.saveFilm', 'Save to Files'),
      also: {
        action: t('social:keepInRecordings', 'Keep in Recordings'),
        take: async (file) => {
          const { keepFilm } = await import('~/modules/recordings/services/keepFilm')
          await keepFilm({ id, workspaceId, userId }, file)
          void queryClient.invalidateQueries({ queryKey: ['social-recordings'] })
          void navigate(`/create/social/r/${id}`)
        },
      },
      hasFace: true,
      largest,
      take: async (file) => {
        const [{ uploadFileStep }, { fileQueries }] = await Promise.all([
          import('~/modules/files/services/upload/uploads'),
          import('~/modules/files/services/useFileChanges'),
        ])
        const place = { workspaceId, userId, folderId: null }
        item ??= { id, file, place, status: 'running', choice: 'keep' }
        await uploadFileStep(item, null)
        for (const list of fileQueries) void queryClient.invalidateQueries({ queryKey: [list] })
        showToast({
          title: t('start.filmSaved', 'Saved to Files'),
          text: file.name,
          action: { label: t('start.openFilm', 'Open'), onClick: () => void navigate(fileAddress(id)) },
        })
      },
    })
  }
  return (
    <button type="button" onClick={record} className={tileFrame}>
      <StartTile tile={filmTile} />
    </button>
  )
}
