/*
 * Draws a short list of the people whom the signed-in user called most lately, and lets a press
 * dial one again. A query fetches the newest rows that this user created in the workspace, the
 * component drops undialable and repeated numbers, and what is left becomes buttons that hand
 * number, name, contact and company to callNow. Nothing is kept here besides the query's cached
 * answer.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { callColumns, callerName, callLength, canDial, isMissed } from '~/modules/phones/services/calls/calls'
import { callStatusText } from '~/modules/phones/services/calls/callStatus'
import { backendClient } from '~/packages/db/backendClient'
import { Avatar } from '~/shared/ui/Avatar'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { CallSign } from '~/modules/phones/services/calls/CallSign'
import { callNow } from './softphone'

/** Whom the person talked with last; a press calls them again. */
export function RecentCalls({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('calls')
  const userId = useUserId()
  const query = useQuery({
    queryKey: ['calls-list', workspaceId, 'recent', userId],
    queryFn: async ({ signal }) => {
      // Twelve rows are fetched though at most five are shown, because repeated numbers fall away
      // afterwards. Somebody who called one number twelve times in a row sees a single line.
      const found = backendClient
        .rpc('filter_calls', { p_workspace_id: workspaceId }, { get: true })
        .select(callColumns)
        .eq('created_by', userId)
        .not('other_number', 'is', null)
        .order('created_at', { ascending: false })
        .limit(12)
      return (await found.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '' && userId !== '',
  })
  const calls = query.data
  // Without data QueryView stands in for the list. Its child draws nothing, since the rows are
  // drawn further down once they are there.
  if (!calls)
    return (
      <QueryView query={query} size="panel" skeleton={<Skeleton rows={4} />}>
        {() => null}
      </QueryView>
    )
  // The rows come newest first, so the first row of a number is its latest call, and findIndex
  // keeps just that one. Numbers A, B, A at places 0, 1, 2 leave places 0 and 1, as the third row
  // finds its number at 0 already.
  const latest = calls.filter(
    ({ other_number }, index) =>
      canDial(other_number) && calls.findIndex((call) => call.other_number === other_number) === index,
  )
  if (latest.length === 0) return null
  return (
    <>
      <h3 className="px-4 pt-3 pb-1 text-xs text-muted-foreground">{t('phone.recent', 'Recent')}</h3>
      <ul>
        {latest.slice(0, 5).map((call) => {
          // A missed call says so whatever its length. Otherwise a length above zero is shown, and
          // a length of 0 or null gives way to the status, if that has words.
          const words = isMissed(call) ? t('missed', 'Missed') : undefined
          const status = callStatusText(call.status)
          const { other_number: phone, contact, company_id: companyId } = call
          return (
            <li key={call.id}>
              <button
                type="button"
                onClick={() =>
                  void callNow(t, workspaceId, {
                    phone: phone ?? '',
                    name: callerName(call),
                    contactId: contact?.id,
                    companyId,
                  })
                }
                className="flex h-13 w-full items-center gap-3 px-4 text-start text-sm hover:bg-hover md:h-11"
              >
                <Avatar name={callerName(call)} url={contact?.avatar_url} size={28} />
                <span className="min-w-0 flex-1">
                  <bdi className="block truncate font-medium">{callerName(call)}</bdi>
                  <span className="flex items-center gap-1 text-xs text-muted-foreground">
                    <CallSign call={call} size={12} />
                    {words ??
                      (call.duration_seconds
                        ? callLength(call.duration_seconds)
                        : status && t(status.key, status.english))}
                  </span>
                </span>
                <span className="text-xs text-subtle-foreground">
                  <Moment value={call.created_at} />
                </span>
              </button>
            </li>
          )
        })}
      </ul>
    </>
  )
}
