/*
 * Shows somebody without a workspace the places where others know them, and lets them ask
 * colleagues for entry. OnboardingScreen loads the lists and opens this only if at least one of
 * them has an entry. A request changes nothing locally: it makes the ways in load again, and their
 * status then decides words and buttons. Starting an own workspace is left to the caller through
 * onOwn.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { useEndedAccess } from '~/modules/auth/services/joining/useEndedAccess'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { Button } from '~/shared/ui/Button'
import type { SharedProject } from '~/modules/auth/services/joining/sharedProjects'
import { askToJoin, type WaysIn } from '~/modules/auth/services/joining/waysInData'
import { SharedProjects } from './SharedProjects'

type Props = { ways: WaysIn; projects: SharedProject[]; onOwn: () => void }

/** For somebody without a workspace whom others know: what was shared with them, colleagues they can ask, and where their access has ended. */
export function KnownWorkspaces({ ways: { colleagues, ended }, projects, onOwn }: Props) {
  const { t } = useTranslation('onboarding')
  const queryClient = useQueryClient()
  const ask = useMutation({
    mutationFn: askToJoin,
    meta: { failureTitle: t('ways.notAsked', 'The request could not be sent') },
    // Runs after a failure too, so the list shows what the server holds. Every query whose key
    // begins with 'ways-in' is loaded again, whoever the user in the rest of the key is.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['ways-in'] }),
  })
  const wordsOfEnd = useEndedAccess()
  // The button below follows the same split: pending and denied have none, and any other status
  // can be asked. The promise that the page continues by itself rests on OnboardingScreen, which
  // checks for a membership every 3 seconds while somebody waits. A declined request shows its
  // note only if there is one.
  const wordsOf = ({ status, note }: WaysIn['colleagues'][number]) => {
    if (status === 'pending')
      return t('ways.waiting', 'An administrator will decide. This page then continues by itself.')
    if (status !== 'denied') return t('ways.yours', 'Your colleagues are here')
    return note
      ? t('ways.deniedWith', 'Your request was declined: {{note}}', { note })
      : t('ways.denied', 'Your request was declined.')
  }
  // Colleagues come before shared projects, and those before ended access. The last title needs no
  // check, since with the first two lists empty the third must have an entry. SharedProjects gets
  // a title of its own only when colleagues have taken this one.
  const titleOf = () => {
    if (colleagues.length > 0) return t('ways.title', 'Join your team')
    if (projects.length > 0) return t('ways.sharedTitle', 'Shared with you')
    return t('ways.endedTitle', 'Your access has ended')
  }
  return (
    <BrandedAuthCard title={titleOf()}>
      {ended.map((way) => (
        <p key={way.name} className="rounded-lg border bg-card p-4 text-base">
          {wordsOfEnd(way)}
        </p>
      ))}
      {colleagues.length > 0 && (
        <ul className="rounded-lg border bg-card">
          {colleagues.map((way) => (
            <li key={way.id} className="flex items-center gap-3 border-b p-4 last:border-0">
              <AppIconTile name={way.name} size={36} />
              <span className="min-w-0 flex-1">
                <span className="block text-base font-semibold wrap-anywhere">{way.name}</span>
                <span className="block text-sm text-muted-foreground">{wordsOf(way)}</span>
              </span>
              {way.status !== 'pending' && way.status !== 'denied' && (
                <Button
                  variant="primary"
                  loading={ask.isPending && ask.variables === way.id}
                  onClick={() => ask.mutate(way.id)}
                >
                  {t('invite:ask', 'Ask to join')}
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
      {projects.length > 0 && <SharedProjects projects={projects} hasTitle={colleagues.length > 0} />}
      <Button size="lg" onClick={onOwn}>
        {t('ways.own', 'Start a workspace of your own')}
      </Button>
    </BrandedAuthCard>
  )
}
