import type { Query, QueryClient } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import { closeToast, showToast } from '~/shared/ui/showToast'

const id = 'last known'
/** What is shown as it was, until it was read. */
const old = new Set<string>()

/** Where the server fails before a list has shown anything, what was read last time stands in, and the page says so. */
export async function showLastKnown(queryClient: QueryClient, query: Query<unknown, unknown>): Promise<void> {
  if (query.state.data !== undefined) return
  const { showSnapshots } = await import('~/packages/core/offline/snapshots')
  await showSnapshots(queryClient).catch(() => undefined)
  if (query.state.data === undefined) return
  old.add(query.queryHash)
  const { t } = translations
  showToast({
    id,
    kind: 'error',
    isBackground: true,
    title: t('common:lastKnown', 'This may be out of date'),
    text: t('common:lastKnownText', 'The server does not answer at the moment. You see what was here last time.'),
    action: {
      label: t('common:tryAgain', 'Try again'),
      onClick: () => void queryClient.refetchQueries({ type: 'active', stale: true }),
    },
  })
}

export function endLastKnown({ queryHash }: Query<unknown, unknown>): void {
  if (old.delete(queryHash) && old.size === 0) closeToast(id)
}
