import { Pencil } from 'lucide-react'
import {
  useContext,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  type KeyboardEvent,
  type ReactNode,
} from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { classes } from './classes'
import { FoldedAway } from './foldedAway'
import { StartsOpen } from './startsOpen'
import { useEditInPlace, type DraftMemory, type SaveOutcome } from './useEditInPlace'

/** Goes to the field in which the value is changed. */
export type PropertyField<Value> = {
  label: string
  hideLabel: true
  size: 'sm'
  problem: string | undefined
  value: Value
  onChange: (value: Value) => void
}

type Props<Value> = {
  label: string
  value: Value
  show: (value: Value) => ReactNode
  edit?: (field: PropertyField<Value>) => ReactNode
  /** Without it the value can only be read. */
  onSave?: (value: Value) => Promise<SaveOutcome>
  /** What is wrong with a value before it is sent. */
  check?: (value: Value) => string | undefined
  /** Each change is a whole one, as in a list or a calendar; a typed text is whole once the field is left. */
  savesAtOnce?: boolean
  /** What is shown leads somewhere itself, so only the pencil opens the field. */
  isLink?: boolean
  /** The number that matters stands alone; its label is only read aloud. */
  isBare?: boolean
  /** Among the first that one wants to know: on phones it stands above the history. */
  isKey?: boolean
  /** For long texts: Escape and a reload close the field, and what was written is offered again. */
  memory?: DraftMemory<Value>
}

/** One line about a record. A click turns it into a field, leaving the field saves. */
export function Property<Value>({
  label,
  value,
  show,
  edit,
  onSave,
  check,
  savesAtOnce,
  isLink,
  isBare,
  isKey,
  memory,
}: Props<Value>) {
  const { t } = useTranslation('common')
  const place = useRef<HTMLElement>(null)
  const id = useId()
  const { draft, isEditing, isSaving, problem, isUnsent, leftDraft, isUntouched, ...act } = useEditInPlace({
    value,
    onSave,
    check,
    place,
    startsOpen: useContext(StartsOpen),
    memory,
  })
  const shown = show(draft)
  const canEdit = edit !== undefined && onSave !== undefined
  // Who does something, and until when, is worth knowing also while nobody has chosen it.
  const isAwaited = isKey && savesAtOnce && canEdit
  const isFolded = useFolding({
    label,
    isEmpty: !shown && !isBare && !isAwaited && isUntouched && leftDraft === undefined,
    open: canEdit ? act.start : undefined,
  })

  useEffect(() => {
    if (!isEditing) return
    // What was chosen before stands as buttons in front of the field.
    const find = (kind: string) => place.current?.querySelector<HTMLElement>(kind)
    const field = find('input, textarea') ?? find('button')
    field?.focus()
    // Whoever wants to change a choice wants to see the others.
    if (field?.matches('[role=combobox]')) field.click()
  }, [isEditing])

  const press = (event: KeyboardEvent) => {
    if (event.key === 'Escape') {
      event.stopPropagation()
      // Only typing is taken back: what was chosen from a list is chosen.
      if (event.target instanceof HTMLElement && event.target.matches('[role=combobox]')) act.finish(true)
      else act.cancel()
    } else if (event.key === 'Enter' && event.target instanceof HTMLInputElement && !event.defaultPrevented) {
      act.finish(true)
    }
  }
  if (isFolded) return null

  const words = (
    <span
      className={classes(
        'min-w-0',
        isLink ? 'overflow-x-clip text-ellipsis whitespace-nowrap' : 'flex-1 wrap-anywhere',
      )}
    >
      {shown}
    </span>
  )
  const empty = (
    <span className="text-subtle-foreground">{isAwaited ? t('choose', 'Choose') : t('empty', 'Empty')}</span>
  )

  return (
    <div
      data-key={(isKey ?? isBare) || undefined}
      className={classes(
        'text-sm',
        !isBare && 'grid min-h-8 grid-cols-[112px_1fr] gap-2 [--touch-height:2.5rem] pointer-coarse:min-h-10',
      )}
    >
      <dt id={id} className={isBare ? 'sr-only' : 'py-1.5 wrap-anywhere text-muted-foreground pointer-coarse:py-2.5'}>
        {label}
      </dt>
      <dd ref={place} className="min-w-0 self-center">
        {isEditing ? (
          // Whatever opens from the field, as a calendar, still belongs to it.
          // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
          <div data-escapes className="-mx-1.5 py-0.5" onBlur={act.leave} onFocus={act.stay} onKeyDown={press}>
            {edit?.({
              label,
              hideLabel: true,
              size: 'sm',
              problem,
              value: draft,
              onChange: (next) => {
                act.change(next)
                if (savesAtOnce) act.finish(true)
              },
            })}
          </div>
        ) : canEdit && !isLink ? (
          <button
            type="button"
            aria-describedby={id}
            onClick={act.start}
            className={classes(
              '-mx-1.5 flex min-h-7 w-[calc(100%+.75rem)] min-w-0 items-center gap-2 rounded-sm px-1.5 py-1 text-start hover:bg-hover pointer-coarse:min-h-10',
              isSaving && 'opacity-60',
            )}
          >
            {shown ? words : empty}
          </button>
        ) : (
          <div className="group/property flex min-h-7 min-w-0 items-center gap-1">
            {shown ? words : empty}
            {canEdit && (
              <button
                type="button"
                aria-label={t('edit', 'Edit {{label}}', { label })}
                onClick={act.start}
                className="touch-target relative shrink-0 rounded-xs p-1 text-subtle-foreground opacity-0 group-hover/property:opacity-100 hover:text-foreground focus-visible:opacity-100 pointer-coarse:opacity-100"
              >
                <Pencil size={14} aria-hidden />
              </button>
            )}
          </div>
        )}
        {!isEditing && problem && (
          <p role="alert" className="pb-1 text-xs text-red-text">
            {problem}
          </p>
        )}
        {canEdit && leftDraft !== undefined && <LeftDraft onWrite={act.start} onForget={memory?.forget} />}
        {isUnsent && (
          <p role="alert" className="flex items-center gap-2 pb-1 text-xs text-red-text">
            {t('notSaved', 'Not saved: no connection')}
            <Button variant="link" size="xs" onClick={() => act.finish(false)}>
              {t('tryAgain', 'Try again')}
            </Button>
          </p>
        )}
      </dd>
    </div>
  )
}

type Folding = { label: string; isEmpty: boolean; open?: () => void }

/** Leaves the list around while there is nothing to show, and waits in its menu for who may change it. */
function useFolding({ label, isEmpty, open }: Folding) {
  const fold = useContext(FoldedAway)
  const canOpen = open !== undefined
  const onSelect = useEffectEvent(() => open?.())
  useLayoutEffect(
    () => (fold && isEmpty && canOpen ? fold({ label, onSelect: () => onSelect() }) : undefined),
    [fold, isEmpty, canOpen, label],
  )
  return fold !== null && isEmpty
}

/** What somebody wrote here before a reload, or before Escape. */
function LeftDraft({ onWrite, onForget }: { onWrite: () => void; onForget?: () => void }) {
  const { t } = useTranslation('common')
  return (
    <p className="flex flex-wrap items-center gap-x-3 pb-1 text-xs text-muted-foreground">
      {t('leftDraft', 'You wrote something that is not saved')}
      <Button variant="link" size="xs" onClick={onWrite}>
        {t('writeOn', 'Continue writing')}
      </Button>
      <Button variant="link" size="xs" onClick={onForget}>
        {t('discard', 'Discard')}
      </Button>
    </p>
  )
}
