/*
 * Draws a setup step as a card that is itself a link to step.href, so unlike ChecklistStepRow it
 * needs no callback. When isDone is set, the icon, the colours and the trailing arrow change and
 * the title is struck through, but the card still leads to its page.
 */
import { ArrowRight, CircleCheck, Handshake, ListChecks, UserPlus, type LucideIcon } from 'lucide-react'
import { createElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import type { SetupStep } from '~/shared/nav/feature'
import { classes } from '~/shared/ui/classes'

/**
 * Keyed by step id. An id that is not listed falls back to ListChecks below, so a new step works
 * without an entry here. A done step shows CircleCheck whatever its id.
 */
const icons: Record<string, LucideIcon> = { contact: UserPlus, deal: Handshake }

/** A first step as a card that leads to it. */
export function SetupStepCard({
  step: { id, title, description, href },
  isDone,
}: {
  step: SetupStep
  isDone: boolean
}) {
  const { t } = useTranslation()
  // The leading icon is picked by an expression, which createElement accepts directly. It is
  // hidden from screen readers, so that only the trailing check announces the done state.
  return (
    <Link
      to={href}
      className={classes(
        'group/step flex items-center gap-3 rounded-lg border bg-card p-3 text-sm hover:bg-muted',
        isDone && 'text-subtle-foreground',
      )}
    >
      <span
        className={classes(
          'flex size-9 shrink-0 items-center justify-center rounded-md',
          isDone ? 'bg-green-soft text-green-text' : 'bg-primary-soft text-primary-text',
        )}
      >
        {createElement(isDone ? CircleCheck : (icons[id] ?? ListChecks), { size: 18, 'aria-hidden': true })}
      </span>
      <span className="min-w-0 flex-1">
        <span className={classes('block font-medium', isDone && 'line-through')}>{t(title.key, title.english)}</span>
        <span className="block truncate text-xs text-muted-foreground">{t(description.key, description.english)}</span>
      </span>
      {isDone ? (
        <CircleCheck
          size={16}
          className="shrink-0 text-green-text"
          aria-label={t('common:home.checklist.done', 'Done')}
        />
      ) : (
        <ArrowRight
          size={16}
          className="shrink-0 text-subtle-foreground group-hover/step:text-primary-text rtl:-scale-x-100"
          aria-hidden
        />
      )}
    </Link>
  )
}
