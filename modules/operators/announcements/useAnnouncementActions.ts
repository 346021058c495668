/*
 * Saves, ends and deletes platform announcements. A successful change marks three cached lists as
 * outdated, so views that use them fetch again. Failures carry a title in `meta` instead of being
 * handled here.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import type { formToRow } from './announcementForm'
import { saveAnnouncement } from './announcementsData'

type Saving = { id: string; isNew: boolean; row: ReturnType<typeof formToRow>; isDraft: boolean }

export function useAnnouncementActions() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Keys match by their first word, so longer keys that begin with one of these are refreshed as
  // well.
  const refresh = () =>
    Promise.all(
      ['platform-announcements', 'announcements', 'platform-counts'].map((list) =>
        queryClient.invalidateQueries({ queryKey: [list] }),
      ),
    )
  return {
    save: useMutation({
      // `is_draft` comes after the row, so the button pressed decides and not a value the row may
      // carry.
      mutationFn: ({ id, isNew, row, isDraft }: Saving) => saveAnnouncement(id, isNew, { ...row, is_draft: isDraft }),
      meta: { failureTitle: t('announcements.notSaved', 'The announcement could not be saved') },
      onSuccess: (_, { isDraft }) => {
        showToast({
          title: isDraft
            ? t('announcements.draftSaved', 'Draft saved')
            : t('announcements.published', 'Announcement published'),
        })
        // Returning the promise keeps the mutation pending until the refresh is done.
        return refresh()
      },
    }),
    end: useMutation({
      // With the minute that has begun: pages look at the clock once in each.
      mutationFn: (id: string) =>
        changeRow('platform_announcements', id, { ends_at: new Date(new Date().setSeconds(0, 0)).toISOString() }),
      meta: { failureTitle: t('announcements.notEnded', 'The announcement could not be ended') },
      // Says so at once, then waits for the lists as `save` does.
      onSuccess: () => {
        showToast({ title: t('announcements.ended', 'Announcement ended') })
        return refresh()
      },
    }),
    remove: useMutation({
      mutationFn: (id: string) => deleteRow('platform_announcements', id),
      meta: { failureTitle: t('announcements.notDeleted', 'The announcement could not be deleted') },
      onSuccess: refresh,
    }),
  }
}
