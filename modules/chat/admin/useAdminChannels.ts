/*
 * Loads the channels for administrators, keeps them current and changes several of them at once.
 * setArchived and remove both go through act, which sends one request per channel, gathers the
 * refusals into a single notice and has the cached channel lists loaded anew. Both resolve to true
 * only if every request succeeded; remove also gives false when the question is declined. isBusy
 * spans the requests, not the question before them.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import { onHubChange } from '~/shared/live/hubListeners'
import { endFailure, failureId, failureText } from '~/shared/notices/showFailure'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { type AdminChannel, adminChannelsQuery } from './adminChannels'

/** The channels of the workspace, and what administrators do with several at once. */
export function useAdminChannels() {
  const { t, i18n } = useTranslation('chat')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const channels = useQuery(adminChannelsQuery(workspaceId))
  const [isBusy, setBusy] = useState(false)
  const list = new Intl.ListFormat(i18n.language)
  useEffect(() => {
    const { queryKey } = adminChannelsQuery(workspaceId)
    // The return value goes back to React as the cleanup, so the listener ends when the workspace
    // changes or the component goes.
    return onHubChange(workspaceId, ({ table, eventType, new: row }) => {
      if (table !== 'chat_channels') return
      // Each message changes its channel, too.
      const shown = queryClient.getQueryData(queryKey)?.find(({ id }) => id === row.id)
      const isSame =
        shown && (['name', 'is_archived', 'member_count'] as const).every((column) => shown[column] === row[column])
      // Inserts and deletions always reload the list. An update does so if the row isn't in the
      // cache or one of the three columns differs: a member_count going from 5 to 6 reloads, while
      // a new message that leaves all three alone costs no request.
      if (eventType !== 'UPDATE' || !isSame) void queryClient.invalidateQueries({ queryKey })
    })
  }, [queryClient, workspaceId])

  /** Each by itself: what is refused holds up none of the others. True where all of them were changed. */
  const act = async (chosen: AdminChannel[], work: (channel: AdminChannel) => Promise<void>, failureTitle: string) => {
    setBusy(true)
    // allSettled keeps the order of chosen, which is what lets the index below lead back to the
    // channel of a result.
    const results = await Promise.allSettled(chosen.map(work))
    const refused = new Map<string, string[]>()
    for (const [index, result] of results.entries()) {
      const { name = '', is_default = false } = chosen[index] ?? {}
      if (result.status === 'fulfilled') continue
      const reason =
        is_default && normalizeBackendError(result.reason).code === '42501'
          ? t('admin.generalStays', 'Only the owner of the workspace archives this channel')
          : failureText(result.reason)
      // Channels refused for the same reason share one line. If #a and #b fail for one reason and
      // #c for another, the notice has two lines, not three.
      refused.set(reason, [...(refused.get(reason) ?? []), `#${name}`])
    }
    // A key matches by its beginning, so the name alone reaches the lists of every workspace. This
    // happens after failures as well, since some of the channels may have changed.
    for (const key of ['chat-admin-channels', 'chat-channels', 'chat-public-channels', 'chat-channel'])
      void queryClient.invalidateQueries({ queryKey: [key] })
    setBusy(false)
    // The title serves as the identity of the failure, here and for the toast below, so each
    // action needs a title of its own.
    endFailure(failureTitle)
    if (refused.size === 0) return true
    const text = [...refused].map(([reason, names]) => `${list.format(names)}${colon()}${reason}`).join('\n')
    showToast({ id: failureId(failureTitle), kind: 'error', title: failureTitle, text })
    return false
  }

  const setArchived = async (chosen: AdminChannel[], isArchived: boolean) => {
    const count = chosen.length
    const failed = t('admin.bulkUpdateFailed', 'Failed to update selected channels')
    const isDone = await act(chosen, ({ id }) => changeRow('chat_channels', id, { is_archived: isArchived }), failed)
    if (isDone)
      showToast({
        title: isArchived
          ? t('admin.bulkArchiveSuccess', '{{count}} channel(s) archived', { count })
          : t('admin.bulkUnarchiveSuccess', '{{count}} channel(s) restored', { count }),
      })
    return isDone
  }

  const remove = async (all: AdminChannel[]) => {
    // The default channel is taken out before the question is asked. The names, the requests and
    // the count in the toast all go by what is left, and the question says that this channel
    // stays.
    const chosen = all.filter(({ is_default }) => !is_default)
    const general = all.find(({ is_default }) => is_default)
    const names = list.format(chosen.map(({ name }) => `#${name}`))
    const isSure = await askToConfirm({
      title: t('admin.deleteTitle', 'Delete {{names}}?', { names }),
      text: [
        t('admin.deleteText', 'All messages and files in there are deleted, too. This can’t be undone.'),
        general && t('admin.generalKept', '#{{name}} stays, as every workspace has it.', { name: general.name }),
      ]
        .filter(Boolean)
        .join(' '),
      action: t('delete', 'Delete'),
    })
    if (!isSure) return false
    const failed = t('admin.bulkDeleteFailed', 'Failed to delete selected channels')
    const isDone = await act(chosen, ({ id }) => deleteRow('chat_channels', id), failed)
    if (isDone)
      showToast({ title: t('admin.bulkDeleteSuccess', '{{count}} channel(s) deleted', { count: chosen.length }) })
    return isDone
  }
  return { channels, isBusy, setArchived, remove }
}
