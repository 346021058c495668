import { useRef, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { PageHead } from '~/shared/ui/PageHead'
import { usePageTitle } from '~/shared/ui/usePageTitle'

type Props = {
  title: string
  back: string
  /** "Create order" */
  action: string
  isSaving: boolean
  /** Something is typed that is not stored yet. */
  isChanged: boolean
  /** Called once every field can be read. It shows what is missing. */
  onSave: () => void
  /** Stands at the start, so that it can be read while one types. */
  beside?: ReactNode
  children: ReactNode
}

/** A paper of the company while somebody writes it. ⌘Enter saves. */
export function FormPage({ title, back, action, isSaving, isChanged, onSave, beside, children }: Props) {
  const { t } = useTranslation('common')
  const place = useRef<HTMLFormElement>(null)
  usePageTitle(title)
  const save = () => {
    if (isSaving) return
    // A field whose text cannot be read has no value: nothing may be saved over what it held.
    const unreadable = [...(place.current?.querySelectorAll('input') ?? [])].find((field) => field.validity.customError)
    if (unreadable) return unreadable.focus()
    onSave()
    requestAnimationFrame(() => place.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus())
  }
  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      {/* The keys are a shortcut for the button. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
      <form
        ref={place}
        noValidate
        aria-label={title}
        className="flex min-h-0 flex-1 flex-col"
        onSubmit={(event) => event.preventDefault()}
        onKeyDown={(event) => event.key === 'Enter' && (event.metaKey || event.ctrlKey) && save()}
      >
        <PageHead
          hasLine
          title={title}
          path={<BackToList href={back} label={t('back', 'Back')} />}
          actions={
            <Button variant="primary" loading={isSaving} onClick={save}>
              {action}
            </Button>
          }
        />
        <div className={classes('min-h-0 flex-1', beside ? 'flex max-lg:flex-col max-lg:overflow-y-auto' : 'flex')}>
          {beside}
          <div
            className={classes('min-w-0 px-4 py-5 md:px-6', beside ? 'lg:scroll-region lg:flex-1' : 'scroll-region')}
          >
            <div className={beside ? undefined : 'mx-auto max-w-page'}>{children}</div>
          </div>
        </div>
        <LeaveQuestion isChanged={isChanged} isSaving={isSaving} />
      </form>
    </main>
  )
}
