/*
 * Keeps the list of a person's note-takers current and lets them be sent and stopped. Three things
 * renew the list: a timer while one is active, a window event fired by deployBot, and broadcasts
 * on the person's realtime channel. All of them end in the same query, whose rows come from
 * readBots. When a session ends, the recording lists and figures elsewhere are marked stale too.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { activeBotStates, type BotState } from '~/packages/core/meetings/noteTakers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { whenRealtime } from '~/packages/db/realtime'

export type ActiveBot = {
  id: string
  title: string | null
  meeting_url: string | null
  bot_status: BotState
  transcription_id: string | null
}

/** Said on the window once a note-taker was sent. */
const deployed = 'bot-deployed'

/** Those that are under way, and those that ended within the last hour: one reads how it went. */
async function readBots(workspaceId: string, userId: string, signal: AbortSignal): Promise<ActiveBot[]> {
  // 3,600,000 milliseconds are one hour. The limit applies to done and failed rows by their last
  // update; active ones are found whatever their age.
  const anHourAgo = new Date(Date.now() - 3_600_000).toISOString()
  const { data } = await backendClient
    .from('notetaker_scheduled_recordings')
    .select('id, title, meeting_url, bot_status, transcription_id')
    .eq('user_id', userId)
    .eq('workspace_id', workspaceId)
    .like('meeting_url', 'https://%')
    .or(`bot_status.in.(${activeBotStates.join(',')}),and(bot_status.in.(done,failed),updated_at.gt."${anHourAgo}")`)
    .order('created_at', { ascending: false })
    .limit(20)
    .abortSignal(signal)
    .throwOnError()
  return data as ActiveBot[]
}

/**
 * Asks for the status alone, so it can judge any object that has one. The timer in useActiveBots
 * uses it: finished rows are still listed for a while but must not keep the polling alive.
 */
export const isActive = ({ bot_status }: Pick<ActiveBot, 'bot_status'>): boolean =>
  activeBotStates.some((state) => state === bot_status)

/**
 * First parts of query keys. Invalidation matches by prefix, so 'notetaker-metrics' covers the
 * figures of every period and scope at once.
 */
const lists = ['notetaker-recordings', 'notetaker-count', 'notetaker-latest', 'notetaker-metrics']

/** The person's own note-takers. They are asked after as long as one is under way and the page is looked at. */
export function useActiveBots() {
  const { t } = useTranslation('notes')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  // Becomes true when a note-taker is sent from this window, and stays so until the hook is
  // mounted anew. It shortens the wait between requests from 10 to 3 seconds.
  const [isNew, setNew] = useState(false)
  const bots = useQuery({
    queryKey: ['notetaker-bots', workspaceId, userId],
    queryFn: ({ signal }) => readBots(workspaceId, userId, signal),
    enabled: workspaceId !== '' && userId !== '',
    // Decided anew from the latest rows: with none active, or no data yet, the timer is off, and
    // the event or a broadcast has to bring the next change.
    refetchInterval: ({ state }) => (state.data?.some(isActive) ? (isNew ? 3000 : 10_000) : false),
  })
  useEffect(() => {
    // The short key leaves out workspace and user, so the effect need not run again when the
    // workspace changes.
    const refresh = () => void queryClient.invalidateQueries({ queryKey: ['notetaker-bots'] })
    const follow = () => {
      setNew(true)
      refresh()
    }
    window.addEventListener(deployed, follow)
    // The channel is named after the user, so there is none without a user id, and a change of
    // user runs the effect again for the other channel.
    const stop = userId
      ? whenRealtime(() => {
          const hear = ({ event, payload }: { event: string; payload?: { status?: string } }) => {
            // Every broadcast renews the note-takers. The recording lists follow only at the end,
            // on session_ended or the status completed, since each of them may mean further
            // requests.
            refresh()
            if (event === 'session_ended' || payload?.status === 'completed')
              for (const name of lists) void queryClient.invalidateQueries({ queryKey: [name] })
          }
          const channel = backendClient
            .channel(`bot-poll-stop:${userId}`, { config: { private: true } })
            .on('broadcast', { event: 'session_ended' }, hear)
            .on('broadcast', { event: 'bot_status' }, hear)
            .subscribe()
          return () => void backendClient.removeChannel(channel)
        })
      : undefined
    return () => {
      // Needs the very function that was added, which is why follow is created once per run of the
      // effect.
      window.removeEventListener(deployed, follow)
      stop?.()
    }
  }, [userId, queryClient])
  const stopping = useMutation({
    mutationFn: (id: string) => callFunction('notetaker-stop-bot', { id }),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['notetaker-bots'] }),
    meta: { failureTitle: t('bots.notStopped', 'The note-taker could not be stopped') },
  })
  return {
    activeBots: bots.data ?? [],
    stopBot: (id: string) => stopping.mutate(id),
    stoppingId: stopping.isPending ? stopping.variables : undefined,
  }
}

/** Sends a note-taker to the meeting of a link. Asked again with the same id it is the same one. */
export async function deployBot(bot: { id: string; workspace_id: string; meeting_url: string }): Promise<void> {
  await callFunction('notetaker-deploy-bot', bot)
  // Comes after the awaited call: if that throws, no event is fired and the lists do not start to
  // poll faster for nothing.
  window.dispatchEvent(new Event(deployed))
}
