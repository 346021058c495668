import type { QueryClient } from '@tanstack/react-query'
import type { NavigateFunction } from 'react-router'
import { fileAddress } from '~/modules/files/services/libraryFile'
import type { UploadItem } from '~/modules/files/services/upload/uploadQueue'
import { uploadFileStep } from '~/modules/files/services/upload/uploads'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { translations } from '~/packages/core/translations'
import { recordFilm } from '~/shared/recording/recordFilm'
import { showToast } from '~/shared/ui/showToast'

/** As much as the storage takes of one file, in bytes. */
const largest = 1990 * 1024 ** 2

type Place = { workspaceId: string; userId: string; queryClient: QueryClient; navigate: NavigateFunction }

/** Films the screen, and puts the film among the files of the workspace, or among the recordings. */
export function recordForTeam({ workspaceId, userId, queryClient, navigate }: Place): void {
  const id = crypto.randomUUID()
  /** Tried again it is still the same file. */
  let item: UploadItem | undefined
  void recordFilm({
    action: translations.t('projects:start.saveFilm', 'Save to Files'),
    also: {
      action: translations.t('projects:start.keepInRecordings', 'Keep in Recordings'),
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
      const place = { workspaceId, userId, folderId: null }
      item ??= { id, file, place, status: 'running', choice: 'keep' }
      await uploadFileStep(item, null)
      for (const list of fileQueries) void queryClient.invalidateQueries({ queryKey: [list] })
      showToast({
        title: translations.t('projects:start.filmSaved', 'Saved to Files'),
        text: file.name,
        action: {
          label: translations.t('projects:start.openFilm', 'Open'),
          onClick: () => void navigate(fileAddress(id)),
        },
      })
    },
  })
}
