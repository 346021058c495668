/*
 * Renders one setup step as a full-width button with a round marker, the translated title, the
 * description and an arrow. It keeps no state and does not navigate: a click only calls onOpen, so
 * the parent decides what opening means. A done step gets the check and a struck-through title but
 * stays clickable.
 */
import { Check, ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { SetupStep } from '~/shared/nav/feature'

type Props = { step: SetupStep; isDone: boolean; onOpen: () => void }

/**
 * Only title and description are taken from the step. Its own href plays no part here, so the
 * caller has to bind the target into onOpen.
 */
export function ChecklistStepRow({ step: { title, description }, isDone, onOpen }: Props) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      onClick={onOpen}
      className="ring-inset-focus flex w-full items-center gap-3 rounded-md px-2 py-2 text-start hover:bg-hover"
    >
      <span
        className={classes(
          'flex size-5 shrink-0 items-center justify-center rounded-full border',
          isDone ? 'border-green bg-green text-card' : 'border-input',
        )}
      >
        {isDone && <Check size={12} strokeWidth={2.5} aria-label={t('common:home.checklist.done', 'Done')} />}
      </span>
      <span className="min-w-0 flex-1">
        <span className={classes('block text-sm font-medium', isDone && 'text-subtle-foreground line-through')}>
          {t(title.key, title.english)}
        </span>
        <span className="block text-xs text-muted-foreground">{t(description.key, description.english)}</span>
      </span>
      <ChevronRight size={14} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
    </button>
  )
}
