import { X } from 'lucide-react'
import { useEffect, useRef, type KeyboardEvent } from 'react'
import { useBackCloses } from '~/packages/core/boot/useBackCloses'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EventForm } from '~/modules/calendar/services/form/EventForm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { EventFormValues } from '~/modules/calendar/services/form/eventForm'
import type { Plan } from './usePlan'

type Props = {
  plan: Plan
  onChange: (changes: Partial<EventFormValues>) => void
  onSave: () => void
  onDiscard: () => void
}

/** The whole form, beside the days. Where there is no room for both it covers them. */
export function PlanForm({ plan, onChange, onSave, onDiscard }: Props) {
  const { t } = useTranslation('comms')
  const form = useRef<HTMLFormElement>(null)
  useEffect(() => {
    form.current?.querySelector('input')?.focus()
  }, [plan.id])
  useBackCloses(onDiscard)
  const title = plan.event ? t('calendar.editTitle', 'Edit event') : t('calendar.newTitle', 'New Event')
  const press = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && (event.metaKey || event.ctrlKey)) form.current?.requestSubmit()
    // A list that is open closes first.
    else if (event.key === 'Escape' && !event.defaultPrevented) onDiscard()
  }
  return (
    // Keys are heard on the way up from the fields.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <form
      ref={form}
      noValidate
      aria-label={title}
      onKeyDown={press}
      onSubmit={(event) => {
        event.preventDefault()
        const unreadable = [...event.currentTarget.querySelectorAll('input')].find(
          (field) => field.validity.customError,
        )
        if (unreadable) unreadable.focus()
        else onSave()
      }}
      className="flex w-full flex-col bg-background [--form-edge:1.25rem] max-xl:fixed max-xl:inset-y-0 max-xl:end-0 max-xl:z-modal max-xl:pt-[var(--inset-top,0px)] max-xl:animate-sheet-enter max-xl:shadow-lg sm:max-xl:w-[440px] xl:w-panel xl:shrink-0 xl:border-s"
    >
      <header className="flex h-14 shrink-0 items-center ps-5 pe-3">
        <h2 className="heading flex-1 text-lg">{title}</h2>
        <IconButton icon={X} size="sm" label={t('common:close', 'Close')} onClick={onDiscard} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto">
        {plan.hasFailed && (
          <p role="alert" className="mx-5 mb-4 rounded-md bg-red-soft px-3 py-2 text-sm text-red-text">
            {t('calendar.stillHere', 'The event could not be saved. Everything you typed is still here.')}
          </p>
        )}
        <EventForm
          values={plan.values}
          onChange={onChange}
          isTried={plan.isTried}
          eventId={plan.event && plan.id}
          isSeries={Boolean(plan.series)}
        />
      </div>
      <footer className="flex shrink-0 justify-end gap-2 border-t px-5 py-3 pb-[max(.75rem,var(--safe-area-inset-bottom))]">
        <Button variant="ghost" onClick={onDiscard}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button type="submit" variant="primary">
          {plan.event ? t('common:saveChanges', 'Save changes') : t('calendar.create', 'Create event')}
        </Button>
      </footer>
    </form>
  )
}
