/*
 * Shows the assistant of one mailbox: its mode, its last review and its proposals.
 * `AssistantScreen` picks the mailbox from the address and hands it to `MailboxAssistant`, which
 * reads the settings and the runs and offers to start a review. Only while the assistant is on
 * does it draw `Proposals`, which sorts the actions into one section for each kind. The result of
 * `useMailEa` is made once and passed down, so the sections share its pending and failed calls.
 */
import { useQuery } from '@tanstack/react-query'
import { PartyPopper, ScanSearch } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownMailboxesQuery, type OwnMailbox } from '~/shared/signatures/signaturesData'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { actionKinds, formatAgo, type EaAction } from './assistant'
import { actionsQuery, runsQuery } from './assistantData'
import { EaReviewSection } from './EaReviewSection'
import { useMailEa } from './useMailEa'
import { useMailEaSettings } from './useMailEaSettings'

/** What the assistant of a mailbox proposes, and what it may do. */
export function AssistantScreen() {
  const { t } = useTranslation('comms')
  const [address] = useSearchParams()
  const mailboxes = useQuery(ownMailboxesQuery(useWorkspaceId()))
  // The parameter may hold the id of a mailbox or its email address.
  const named = address.get('mailbox')
  // A missing or unknown name leads to the first mailbox, so an outdated link still opens
  // something.
  const mailbox =
    mailboxes.data?.find(({ id, email_address }) => id === named || email_address === named) ?? mailboxes.data?.[0]
  // The key mounts everything anew for another mailbox, so no state of the former one stays
  // behind.
  if (mailbox) return <MailboxAssistant key={mailbox.id} mailbox={mailbox} />
  // Reached without a mailbox: while the list loads, after it failed, or when it is empty.
  return (
    <Page title={t('ea.title', 'Assistant')} path={<BackToList href="/intelligence/mail" />} ground="sheet">
      <QueryView query={mailboxes}>
        {() => (
          <EmptyState
            icon={ScanSearch}
            title={t('noMailbox', 'No mailbox yet')}
            text={t('ea.needsMailbox', 'An assistant helps with the email of a mailbox. Make one first.')}
          />
        )}
      </QueryView>
    </Page>
  )
}

function MailboxAssistant({ mailbox }: { mailbox: OwnMailbox }) {
  const { t } = useTranslation('comms')
  const { id, email_address, may_write: canAnswer } = mailbox
  const { query, settings, update } = useMailEaSettings(id)
  // Without settings, so also until they are loaded, the assistant counts as off.
  const mode = settings?.mode ?? 'off'
  const isOn = mode !== 'off'
  const ea = useMailEa(id)
  // Runs are not requested while the assistant is off.
  const runs = useQuery({ ...runsQuery(id), enabled: isOn })
  // The first run of the answer is taken for the latest. It is undefined while loading and when
  // there has been no run.
  const [last] = runs.data ?? []
  // Starting a review is a short call of its own; the stored status keeps the button busy for as
  // long as the run goes on, also after the page was opened anew.
  const isReviewing = last?.status === 'running'
  // The values are the modes as they are stored. Whoever may not write in the mailbox does not get
  // this menu.
  const modes = [
    {
      value: 'propose',
      label: t('ea.propose', 'Only propose'),
      text: t('ea.proposeText', 'Nothing changes without your yes'),
    },
    {
      value: 'act_on_junk',
      label: t('ea.actOnJunk', 'Archive newsletters by itself'),
      text: t('ea.actOnJunkText', 'You can take each one back'),
    },
    { value: 'off', label: t('ea.off', 'Off'), text: t('ea.offText', 'Nothing is looked at') },
  ]
  return (
    <Page
      title={t('ea.title', 'Assistant')}
      path={<BackToList href={`/intelligence/mail?mailbox=${id}`} />}
      ground="sheet"
      width="page"
      actions={
        isOn && (
          <>
            {canAnswer && (
              <MoreMenu
                label={t('ea.mayDo', 'What it may do')}
                entries={modes.map(({ value, ...words }) => ({
                  ...words,
                  checked: value === mode,
                  // Saves the mode at once; there is no separate step to confirm it.
                  onSelect: () => update.mutate({ mode: value }),
                }))}
              />
            )}
            <Button
              variant="primary"
              icon={ScanSearch}
              loading={ea.run.isPending || isReviewing}
              onClick={() => ea.run.mutate({})}
            >
              {t('ea.review', 'Review my inbox')}
            </Button>
          </>
        )
      }
    >
      <QueryView query={query} errorTitle={t('ea.failed', 'The assistant could not be loaded')}>
        {() =>
          isOn ? (
            <>
              <p className="mb-6 text-sm text-muted-foreground">
                {isReviewing
                  ? t('ea.processingStarted', 'Reviewing your inbox…')
                  : last?.status === 'failed'
                    ? t('ea.runFailed', 'The last review did not finish. Start it again.')
                    : last
                      ? t('ea.lastRun', 'Last reviewed {{ago}}', { ago: formatAgo(last.finished_at, t) })
                      : t('ea.neverRun', 'Not reviewed yet: {{address}}', { address: email_address })}
              </p>
              <Proposals mailboxId={id} ea={ea} canAnswer={canAnswer} hasRun={last !== undefined} />
            </>
          ) : (
            <EmptyState
              icon={ScanSearch}
              title={t('ea.offTitle', 'Let an assistant prepare your email')}
              text={t(
                'ea.explain',
                'When you ask for it, it reads the inbox and the spam of {{address}}, and proposes replies, meetings, and what to archive or add to a customer’s history. It never sends anything by itself. If your workspace has AI, that writes the replies.',
                { address: email_address },
              )}
              actions={
                canAnswer && (
                  <Button
                    variant="primary"
                    loading={update.isPending}
                    onClick={() => update.mutate({ mode: 'propose' })}
                  >
                    {t('ea.switchOn', 'Switch it on')}
                  </Button>
                )
              }
            />
          )
        }
      </QueryView>
    </Page>
  )
}

/**
 * `hasRun` is true for a run in any state, also one that failed or is still going.
 */
type ProposalsProps = { mailboxId: string; ea: ReturnType<typeof useMailEa>; canAnswer: boolean; hasRun: boolean }

function Proposals({ mailboxId, ea, canAnswer, hasRun }: ProposalsProps) {
  const { t } = useTranslation('comms')
  const actions = useQuery(actionsQuery(mailboxId))
  return (
    <QueryView query={actions} errorTitle={t('ea.actionsFailed', 'The proposals could not be loaded')}>
      {({ pending, done }) => {
        // Compares with a plain string, so an action of an unknown kind simply matches no group.
        const of = (all: EaAction[], kind: string) => all.filter((action) => action.kind === kind)
        // The sections follow the order of `actionKinds`, not that of the actions. Two pending
        // 'draft_reply' and one done 'flag_missed' give two groups; kinds with neither pending nor
        // done actions are left out.
        const groups = actionKinds
          .map((kind) => ({ kind, pending: of(pending, kind), executed: of(done, kind) }))
          .filter((group) => group.pending.length + group.executed.length > 0)
        // Nothing pending and nothing done. The title depends on whether there has been a run:
        // "Nothing left to decide" or "No proposals yet".
        if (groups.length === 0) {
          return (
            <EmptyState
              icon={PartyPopper}
              title={hasRun ? t('ea.allDone', 'Nothing left to decide') : t('ea.noneYet', 'No proposals yet')}
              text={t('ea.use', 'Press “Review my inbox”, and go on with something else meanwhile.')}
            />
          )
        }
        // The spread passes `kind`, `pending` and `executed` to the section.
        return groups.map((group) => <EaReviewSection key={group.kind} {...group} ea={ea} canAnswer={canAnswer} />)
      }}
    </QueryView>
  )
}
