import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useRealtimeReady } from '~/packages/core/identity/useRealtimeReady'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { refreshLists } from './mailCache'

/** Changes that come together refresh the lists once. */
const rest = 300
/** For as long as no connection for live changes can be had. */
const untilNextLook = 30_000

/** Keeps the lists of a mailbox fresh while they are on screen. */
export function useMailRealtime(mailboxId: string | undefined) {
  const queryClient = useQueryClient()
  const isReady = useRealtimeReady()
  useEffect(() => {
    if (!mailboxId || !isReady) return
    let timer: ReturnType<typeof setTimeout> | undefined
    let isOnlyDrafts = true
    const refresh = (isDraft = false) => {
      isOnlyDrafts &&= isDraft
      timer ??= setTimeout(() => {
        timer = undefined
        void refreshLists(queryClient, mailboxId, isOnlyDrafts)
        isOnlyDrafts = true
      }, rest)
    }
    let isHeard = false
    const look = setInterval(() => !isHeard && !document.hidden && refresh(), untilNextLook)
    const end = whenRealtime(() => {
      const rows = { event: '*', schema: 'public', filter: `mailbox_id=eq.${mailboxId}` } as const
      const channel = backendClient
        .channel(`mail-${mailboxId}:${Math.random().toString(36).slice(2)}`, { config: { private: true } })
        .on('postgres_changes', { ...rows, table: 'mail_messages' }, ({ new: row }) =>
          // Every few words that somebody writes are saved.
          refresh('is_draft' in row && row.is_draft === true),
        )
        .on('postgres_changes', { ...rows, table: 'mail_folders' }, () => {
          void queryClient.invalidateQueries({ queryKey: ['mail-folders', mailboxId] })
          refresh()
        })
        .subscribe((status) => {
          const isBack = status === 'SUBSCRIBED' && !isHeard
          isHeard = status === 'SUBSCRIBED'
          // What happened before is not told.
          if (isBack) refresh()
        })
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      clearTimeout(timer)
      clearInterval(look)
      end()
    }
  }, [mailboxId, isReady, queryClient])
}
