import { useMutation, useQueryClient } from '@tanstack/react-query'
import { setCatchUpOpen } from '~/shared/nav/catchUpSheet'
import type { CatchUpItem } from './catchUp'
import { canBeDone, doneKey } from './mergeItems'
import { deleteJob } from './jobsData'
import { useNotificationClick } from './useNotificationClick'
import type { OfferedItems } from './useOfferedItems'

/** What can be done to an entry, whatever it comes from. */
export function useItemActions(markRead: (ids: string[]) => Promise<unknown>, act: OfferedItems['act']) {
  const queryClient = useQueryClient()
  const { openNotification, followNotificationLink } = useNotificationClick({
    markRead,
    onClose: () => setCatchUpOpen(false),
  })
  const removeJob = useMutation({
    mutationFn: deleteJob,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['background-jobs'] }),
  })
  return {
    open(item: CatchUpItem) {
      if (item.source === 'offer') {
        if (item.notices) void markRead(item.notices)
        return void followNotificationLink(item.ref.href)
      }
      if (item.source !== 'request') return void openNotification(item.ref)
      const link = item.ref.fileUrl ?? item.ref.href
      if (link) void followNotificationLink(link)
    },
    finish(item: CatchUpItem) {
      if (!canBeDone(item)) return
      if (item.source === 'offer') {
        const done = item.ref.actions.find(({ shortcut }) => shortcut === doneKey)
        if (done) void act(item, done)
      } else if (item.source === 'request') removeJob.mutate(item.ref.id)
      else void markRead([item.ref.id])
    },
  }
}
