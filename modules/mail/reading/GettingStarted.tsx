/*
 * Offers the first steps in Mail as a short list with a ring for the progress. Most steps are
 * judged by what exists, such as mailboxes, signatures and sent mail; the AI draft and the
 * dismissal are remembered through `usePersistedState`, per workspace. GettingStarted checks the
 * dismissal first, FirstSteps then gathers the data and builds the steps, and a press runs the
 * step's action. The card goes away when nothing is left, or nothing but the AI draft.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useNavigate } from 'react-router'
import { beginAnswer } from '~/modules/mail/services/beginAnswer'
import { useExternalAccountGate } from '~/modules/mail/services/useExternalAccountGate'
import { writeMail } from '~/shared/mail/writeMail'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useOmnarConnections } from '~/shared/connections/useOmnarConnections'
import { ownMailboxesQuery, ownSignaturesQuery } from '~/shared/signatures/signaturesData'
import { IconButton } from '~/shared/ui/IconButton'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { readFirstPage } from './mailData'
import { ProgressRing } from './ProgressRing'
import { useMailPlace } from './useMailPlace'

/** What the person has done of the first steps, as far as no list says so. */
const stepsQuery = (userId: string, workspaceId: string) => ({
  queryKey: ['mail-first-steps', workspaceId, userId],
  // Asks for the existence of rows and not for their number, so one row per table is enough. The
  // three requests run side by side, and a failure of one fails them all; `known` then stays
  // undefined and the card is not drawn.
  queryFn: async () => {
    const one = (table: 'mail_messages' | 'mail_auto_replies' | 'hub_booking_types') =>
      backendClient.from(table).select('id').eq('workspace_id', workspaceId).limit(1)
    const [sent, replies, pages] = await Promise.all([
      one('mail_messages').match({ created_by: userId, folder: 'sent' }).throwOnError(),
      one('mail_auto_replies').throwOnError(),
      one('hub_booking_types').match({ assigned_to: userId }).throwOnError(),
    ])
    // Goes by position: the names must stay in the same order as the three requests. The automatic
    // replies are not narrowed to the person, unlike sent mail and booking pages.
    const [hasWritten, hasReply, hasBookingPage] = [sent, replies, pages].map(({ data }) => data.length > 0)
    return { hasWritten, hasReply, hasBookingPage }
  },
})

/** Has AI draft an answer to the newest mail that waits for one. Where none does, a new mail opens; without AI there is no such step. */
function useDraftStep() {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const { mailbox, go } = useMailPlace()
  const hasAi = useHasAi()
  // Not asked without the right to AI, where the step is left out anyway.
  const { data: isConnected } = useQuery({ ...aiProviderQuery, enabled: hasAi })
  const [isDone, setDone] = usePersistedState(`zorvex:mail-drafted:${useWorkspaceId()}`, false)
  const run = async () => {
    // Marked as done at the press and not at the end, so the step counts as done even if no draft
    // comes about and a new mail opens.
    setDone(true)
    // No mailbox, a failed read and an empty list all give undefined here and lead to a new mail.
    const waiting = mailbox && (await readFirstPage(mailbox.id, 'reply').catch(() => undefined))?.rows[0]
    if (!waiting) return writeMail()
    // Goes to the message before the answer is begun on it. If beginning the answer fails, a new
    // mail opens instead of an error.
    go({ message: waiting.id })
    await beginAnswer(queryClient, waiting.id, {}, { isDrafted: true }).catch(() => writeMail())
  }
  // A list of one or none, so that FirstSteps can spread it among the others without a case of its
  // own.
  return hasAi && isConnected ? [{ label: t('start.draft', 'Have AI draft an email'), isDone, run }] : []
}

type Props = { onSetUpMailbox?: () => void }

/** The first steps in Mail, above the list until they are done or the person waves them away. */
export function GettingStarted(props: Props) {
  // Checked out here so that FirstSteps is not mounted after a dismissal, and none of its queries
  // run.
  const [isDismissed, setDismissed] = usePersistedState(`zorvex:mail-start:${useWorkspaceId()}`, '')
  return isDismissed === '1' ? null : <FirstSteps {...props} onDismiss={() => setDismissed('1')} />
}

function FirstSteps({ onSetUpMailbox, onDismiss }: Props & { onDismiss: () => void }) {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const navigate = useNavigate()
  const { data: mailboxes } = useQuery(ownMailboxesQuery(workspaceId))
  const { data: signatures } = useQuery(ownSignaturesQuery(workspaceId, userId))
  const { data: known } = useQuery(stepsQuery(userId, workspaceId))
  const { canConnect: mayConnect } = useExternalAccountGate()
  const { data: connections } = useOmnarConnections()
  const { canAccess } = useModuleAccess()
  const drafting = useDraftStep()
  // Waits for all three, since a missing list would look like a step not yet done and the card
  // would flash up for people who are long past it.
  if (!mailboxes || !signatures || !known) return null
  // Needs both the permission and a mail service that is set up. The pattern fits the whole id, so
  // `google-mail` counts and a longer id that merely contains it does not. While the connections
  // load, the step is left out.
  const canConnect =
    mayConnect && connections?.services.some(({ id, is_set_up }) => is_set_up && /^(microsoft|google)-mail$/.test(id))
  const settings = () => void navigate('/intelligence/mail?tab=settings')
  // The order here is the order on screen. Optional steps are spread in as lists of one or none,
  // so a step that is not offered counts neither as done nor towards the total.
  const steps = [
    { label: t('start.mailbox', 'Set up a mailbox'), isDone: mailboxes.length > 0, run: onSetUpMailbox },
    {
      label: t('start.signature', 'Make your signature'),
      isDone: signatures.length > 0,
      run: () => void navigate('/settings/signatures'),
    },
    { label: t('start.write', 'Write your first email'), isDone: known.hasWritten, run: () => writeMail() },
    ...drafting,
    {
      label: t('start.autoReply', 'Set an automatic reply'),
      isDone: known.hasReply,
      run: settings,
    },
    ...(canConnect
      ? [
          {
            label: t('start.account', 'Connect another account'),
            isDone: mailboxes.some(({ mailbox_type }) => mailbox_type === 'external'),
            run: settings,
          },
        ]
      : []),
    ...(canAccess('crm', 'contribute')
      ? [
          {
            label: t('start.booking', 'Make your booking page'),
            isDone: known.hasBookingPage,
            run: () => void navigate('/customers/bookings'),
          },
        ]
      : []),
  ]
  // The ring is drawn from the difference: of 6 steps with 4 left, 2 are done. An empty list
  // passes the check below as well, because `every` is true for no entries, so the finished card
  // goes away by the same line.
  const left = steps.filter(({ isDone }) => !isDone)
  // Whoever has done all else is past the first steps, also in a browser that knows of no draft.
  if (left.every(({ label }) => drafting.some((step) => step.label === label))) return null
  return (
    <section
      aria-label={t('start.title', 'Get started with Mail')}
      className="flex items-center gap-4 border-b px-4 py-3"
    >
      <ProgressRing done={steps.length - left.length} total={steps.length} />
      <ul className="grid min-w-0 flex-1 grid-cols-1 gap-0.5 text-sm">
        {left.map(({ label, run }) => (
          <li key={label}>
            <button
              type="button"
              onClick={() => run?.()}
              className="block max-w-full truncate text-start text-primary-text hover:underline pointer-coarse:min-h-9"
            >
              {label}
            </button>
          </li>
        ))}
      </ul>
      <IconButton icon={X} size="sm" label={t('common:close', 'Close')} onClick={onDismiss} />
    </section>
  )
}
