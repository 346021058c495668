/*
 * Draws one proposal of the assistant with the buttons to decide on it. `EaActionRow` shows
 * sender, subject and effect, then either an undo button for what is done or `Decision` for what
 * is open. For a reply it adds the drafted text, and `Problem` with the reason why it was not
 * sent. The calls go through `ea`, which other rows use as well, so a row compares the id of the
 * action before it shows a pending or failed sending as its own.
 */
import { colon } from '~/packages/core/languages/colon'
import { Ban, Check, FolderKanban, Mail, PenLine, Send, Undo2, UserPlus, X } from 'lucide-react'
import { Suspense, useState } from 'react'
import { Link } from 'react-router'
import { ScheduleMeetingDialog } from '~/modules/calendar/services/ScheduleMeetingDialog'
import { addressOfMail } from '~/shared/mail/addressOfMail'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { jsonText } from '~/packages/db/jsonObject'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { payloadOf, replyOf, type ActionKind, type EaAction } from './assistant'
import { ActionEffect } from './ActionEffect'
import { FollowUpDialog } from './FollowUpDialog'
import type { MailEa } from './useMailEa'

/**
 * `isDone` may be left out and then counts as false, which shows the buttons to decide.
 */
type Props = { kind: ActionKind; action: EaAction; ea: MailEa; canAnswer: boolean; isDone?: boolean }

/** One proposal, with what it would change, and what one can make of it. */
export function EaActionRow({ kind, action, ea, canAnswer, isDone = false }: Props) {
  const { t } = useTranslation('comms')
  const payload = payloadOf(action)
  const { to, text } = replyOf(action)
  const from = jsonText(payload.from_name) || jsonText(payload.from_address)
  const subject = jsonText(payload.subject) || t('noSubject', '(no subject)')
  // Sender and subject in one text. It names the row's menu, and stands in for the link when the
  // proposal has no message.
  const name = `${from}${colon()}${subject}`
  return (
    <li className={classes('grid gap-2 border-b py-3 text-sm', isDone && 'text-muted-foreground')}>
      <div className="flex flex-wrap items-start gap-x-3 gap-y-2">
        <div className="min-w-48 flex-1">
          {action.message_id ? (
            <Link
              to={addressOfMail(action.mailbox_id, action.message_id)}
              className="touch-target relative wrap-anywhere hover:underline"
            >
              <span className="font-medium">{from}</span> {subject}
            </Link>
          ) : (
            <span className="wrap-anywhere">{name}</span>
          )}
          <ActionEffect kind={kind} action={action} isDone={isDone} />
        </div>
        {isDone ? (
          <Button
            size="sm"
            icon={Undo2}
            loading={false}
            onClick={() => ea.undo.mutateAsync([action]).catch(() => undefined)}
          >
            {t('common:undo', 'Undo')}
          </Button>
        ) : (
          <Decision {...{ kind, action, ea, canAnswer, name }} />
        )}
      </div>
      {kind === 'draft_reply' && text && (
        <blockquote className="rounded-md bg-muted p-3">
          <p className="mb-2 text-xs text-muted-foreground">{t('ea.replyTo', 'To {{address}}', { address: to })}</p>
          <p dir="auto" className="wrap-anywhere whitespace-pre-line">
            {text}
          </p>
        </blockquote>
      )}
      {kind === 'draft_reply' && <Problem action={action} ea={ea} />}
    </li>
  )
}

/** Why a reply has not gone out. */
function Problem({ action, ea }: { action: EaAction; ea: MailEa }) {
  const { t } = useTranslation('comms')
  // `variables` is the action that was last sent, from whichever row.
  const { error, variables } = ea.approveDraft
  // Without comparing the ids, one refused reply would show its error below the other replies too.
  const refused = error && variables?.id === action.id ? error.message : ''
  const payload = payloadOf(action)
  // The mere presence of `problem` counts as a failure: when it holds no text, a general sentence
  // takes its place.
  const stored = 'problem' in payload ? jsonText(payload.problem) || t('ea.notDelivered', 'It was not delivered') : ''
  // A refusal from just now goes before the stored one. The hook has to run before the early
  // return below, as hooks must be called in the same order on each render.
  const reason = useStoredRefusal(refused || stored || undefined)
  if (!reason) return null
  return (
    <p role="alert" className="text-red-text">
      {t('ea.notSent', 'Not sent: {{reason}}', { reason })}
    </p>
  )
}

type DecisionProps = Omit<Props, 'isDone'> & { name: string }

function Decision({ kind, action, ea, canAnswer, name }: DecisionProps) {
  const { t } = useTranslation('comms')
  // Decides about the two entries that make a task; without this right the menu leaves them out.
  const canPlanTasks = useModuleAccess().canAccess('projects', 'contribute')
  // One state for three dialogs, so no two of them are open at once. 'colleague' and 'project'
  // open the same dialog with a different `place`.
  const [opened, setOpened] = useState<'colleague' | 'project' | 'meeting'>()
  const payload = payloadOf(action)
  // The catch keeps a failed approval from becoming an unhandled rejection. The meeting dialog
  // calls this as well, but only once the meeting is planned; closing the dialog leaves the
  // proposal open.
  const approve = () => ea.approve([action]).catch(() => undefined)
  // A reply can come without a text. Then there is nothing to send, and the other button says
  // "Reply" instead of "Change".
  const hasWords = replyOf(action).text !== ''
  // Only the row whose reply is on its way shows the spinner.
  const isSending = ea.approveDraft.isPending && ea.approveDraft.variables.id === action.id
  // The kinds that need more than a plain "Apply". The choice below asks whether the kind is a key
  // here, not whether its value can be drawn: a 'draft_reply' without the right to answer gives
  // `false`, so it has no main button and does not fall back to "Apply".
  const main = {
    draft_reply: canAnswer && (
      <>
        {hasWords && (
          <Button size="sm" icon={Send} loading={isSending} onClick={() => ea.approveDraft.mutate(action)}>
            {t('ea.send', 'Send')}
          </Button>
        )}
        <Button
          size="sm"
          variant="primary"
          icon={PenLine}
          loading={false}
          onClick={() => ea.openDraft.mutateAsync(action).catch(() => undefined)}
        >
          {hasWords ? t('ea.change', 'Change') : t('reply', 'Reply')}
        </Button>
      </>
    ),
    flag_missed: (
      <Button size="sm" icon={Check} loading={false} onClick={approve}>
        {t('ea.seen', 'Seen')}
      </Button>
    ),
    calendar_event: (
      <Button size="sm" onClick={() => setOpened('meeting')}>
        {t('ea.plan', 'Plan meeting')}
      </Button>
    ),
  }
  return (
    <div className="flex items-center gap-1">
      {kind in main ? (
        main[kind as keyof typeof main]
      ) : (
        <Button size="sm" icon={Check} loading={false} onClick={approve}>
          {t('ea.apply', 'Apply')}
        </Button>
      )}
      <IconButton
        size="sm"
        icon={X}
        label={t('ea.reject', 'Not this')}
        onClick={() => void ea.reject(action).catch(() => undefined)}
      />
      <MoreMenu
        size="sm"
        name={name}
        entries={[
          action.message_id !== null && {
            label: t('ea.open', 'Open email'),
            icon: Mail,
            href: addressOfMail(action.mailbox_id, action.message_id),
          },
          canPlanTasks && {
            label: t('ea.forColleague', 'Follow-up for a colleague'),
            icon: UserPlus,
            // Opens the follow-up dialog with the place 'colleague'; the proposal itself is not
            // approved by this click.
            onSelect: () => setOpened('colleague'),
          },
          canPlanTasks && {
            label: t('ea.inProject', 'Task in a project'),
            icon: FolderKanban,
            onSelect: () => setOpened('project'),
          },
          'line',
          canAnswer && {
            label: t('ea.block', 'Block sender'),
            icon: Ban,
            danger: true,
            // Acts at once, without a dialog in between.
            onSelect: () => ea.blockSender.mutate(action),
          },
        ]}
      />
      {(opened === 'colleague' || opened === 'project') && (
        <FollowUpDialog action={action} ea={ea} place={opened} onClose={() => setOpened(undefined)} />
      )}
      {opened === 'meeting' && (
        <Suspense>
          <ScheduleMeetingDialog
            open
            onOpenChange={() => setOpened(undefined)}
            proposal={{
              title: jsonText(payload.subject),
              start: jsonText(payload.start),
              end: jsonText(payload.end),
              guests: Array.isArray(payload.guests) ? payload.guests.map(jsonText).filter(Boolean) : [],
            }}
            onPlanned={() => void approve()}
          />
        </Suspense>
      )}
    </div>
  )
}
