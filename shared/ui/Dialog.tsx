import { X } from 'lucide-react'
import { Dialog as Primitive } from 'radix-ui'
import { useId, useRef, useState, type KeyboardEvent, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { classes } from './classes'
import { DiscardQuestion } from './DiscardQuestion'
import { IconButton } from './IconButton'
import { contentOf, hasTypedText } from './filledForm'
import { focusFirstField, keepsOpen, leaveField } from './overlayFocus'
import { useFocusReturn } from './useFocusReturn'
import { useUnloadQuestion } from './useUnloadQuestion'
import { useWayBack } from './useWayBack'

export type DialogAction = {
  /** Repeats the verb of the title: "Create deal". */
  label: string
  onClick: () => void
  loading?: boolean
  disabled?: boolean
  danger?: boolean
}

type Props = {
  title: string
  /** One sentence below the title. */
  text?: string
  /** 400, 560, 720 or 1024 pixels wide; a sheet from below on phones. */
  size?: 'sm' | 'md' | 'lg' | 'xl'
  /** Variables of the theme that differ in it, such as another accent. */
  accent?: Record<string, string>
  /** A dialog may be drawn only while it is needed; with `isOpen` it also fades when it leaves. */
  isOpen?: boolean
  onClose: () => void
  /** It was filled in before it opened, such as by a step that hid it meanwhile: closing asks in any case. */
  isFilled?: boolean
  /** The record that is being filled in, where one follows the other: what the next one begins with is nothing that somebody filled in. */
  recordId?: string
  /** The main button, with Cancel before it. Enter in a field and ⌘Enter press it too. */
  action?: DialogAction
  /** At the start of the footer: "Create another", or a second way to go on. */
  footer?: ReactNode
  children?: ReactNode
}

const widths = { sm: 'sm:w-[400px]', md: 'sm:w-[560px]', lg: 'sm:w-[720px]', xl: 'sm:w-[1024px]' }

function submitForm(event: Event, form: HTMLFormElement, action: DialogAction | undefined): void {
  event.preventDefault()
  event.stopPropagation()
  // A field whose text cannot be read has no value: nothing may be saved over what it held.
  const unreadable = [...form.querySelectorAll('input')].find((field) => field.validity.customError)
  if (unreadable) return unreadable.focus()
  if (!action || action.loading || action.disabled) return
  flushSync(action.onClick)
  form.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
}

/** For one short task. Never open one from another: use a sheet or a page. */
export function Dialog({
  title,
  text,
  size = 'md',
  accent,
  isOpen = true,
  onClose,
  isFilled = false,
  recordId,
  action,
  footer,
  children,
}: Props) {
  const { t } = useTranslation('common')
  const wayBack = useWayBack(action?.label)
  const formId = useId()
  const form = useRef<HTMLFormElement>(null)
  const actionButton = useRef<HTMLButtonElement>(null)
  /** What the form held before anybody touched it. */
  const untouched = useRef<{ recordId: string | undefined; content: string }>(undefined)
  const [isAsking, setAsking] = useState(false)
  const { remember, leadBack } = useFocusReturn()

  /** On the form itself: React would read it afterwards, with a button that is gone by then where the dialog has closed. */
  const hearSubmit = (element: HTMLFormElement | null) => {
    form.current = element
    const submit = (event: Event) => element && submitForm(event, element, action)
    element?.addEventListener('submit', submit)
    return () => element?.removeEventListener('submit', submit)
  }
  const submitByKeys = (event: KeyboardEvent<HTMLFormElement>) => {
    if (event.key !== 'Enter' || !(event.metaKey || event.ctrlKey)) return
    // The field has just taken what was typed there last, such as a day.
    flushSync(() => undefined)
    actionButton.current?.click()
  }

  const begin = () => {
    const isBegun = untouched.current !== undefined && untouched.current.recordId === recordId
    if (form.current && !isBegun) untouched.current = { recordId, content: contentOf(form.current) }
  }
  const goOn = () => {
    setAsking(false)
    form.current?.querySelector<HTMLElement>('input, textarea, button')?.focus()
  }
  const holdsWork = () => {
    const { current: filled } = form
    const { current: before } = untouched
    const isChanged = filled && before && before.recordId === recordId && before.content !== contentOf(filled)
    return isFilled || (isChanged && (action || hasTypedText(filled)))
  }
  // What the button has sent may itself lead to another page.
  useUnloadQuestion(isOpen && action !== undefined, () => !action?.loading && Boolean(holdsWork()))
  /** What somebody has filled in does not vanish by a key or a stray click. */
  const leave = () => {
    if (isAsking) goOn()
    else if (holdsWork()) setAsking(true)
    else {
      leaveField(form.current)
      onClose()
    }
  }

  return (
    <Primitive.Root open={isOpen} onOpenChange={(next) => !next && leave()}>
      <Primitive.Portal>
        <Primitive.Overlay className="fixed inset-0 z-modal flex animate-fade items-end justify-center bg-scrim data-[state=closed]:animate-leave sm:items-center sm:p-6">
          <Primitive.Content
            aria-modal
            style={accent}
            {...(text ? {} : { 'aria-describedby': undefined })}
            onCloseAutoFocus={leadBack}
            onOpenAutoFocus={(event) => {
              remember()
              untouched.current = undefined
              setAsking(false)
              focusFirstField(event)
            }}
            onInteractOutside={(event) => keepsOpen(event) && event.preventDefault()}
            className={classes(
              'flex max-h-[92dvh] w-full animate-sheet-up flex-col rounded-t-xl bg-popover pb-[var(--safe-area-inset-bottom)] text-popover-foreground shadow-lg outline-none sm:animate-pop sm:rounded-xl sm:pb-0',
              widths[size],
            )}
          >
            <header className="flex items-start gap-4 ps-6 pe-4 pt-5 pb-1">
              <div className="min-w-0 flex-1">
                <Primitive.Title className="heading text-xl wrap-break-word">{inLine(title)}</Primitive.Title>
                {text && (
                  <Primitive.Description className="mt-1 text-sm text-muted-foreground">{text}</Primitive.Description>
                )}
              </div>
              <Primitive.Close asChild>
                <IconButton icon={X} iconSize={18} size="sm" label={t('close', 'Close')} />
              </Primitive.Close>
            </header>
            {/* Keys are heard on the way up from the fields. */}
            {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
            <form
              ref={hearSubmit}
              id={formId}
              noValidate
              onKeyDown={submitByKeys}
              onKeyDownCapture={begin}
              onPointerDownCapture={begin}
              onScroll={({ currentTarget: box }) => box.toggleAttribute('data-scrolled', box.scrollTop > 0)}
              className="min-h-0 overflow-y-auto border-t border-transparent px-6 py-4 data-scrolled:border-border"
            >
              {children}
            </form>
            {isAsking && <DiscardQuestion onKeep={goOn} onDiscard={onClose} />}
            {(action || footer) && !isAsking && (
              <footer className="flex items-center gap-2 border-t px-6 py-4 max-sm:flex-wrap">
                {footer}
                {action && (
                  <span className="ms-auto flex items-center gap-2">
                    <Button variant="ghost" onClick={onClose}>
                      {wayBack}
                    </Button>
                    <Button
                      ref={actionButton}
                      type="submit"
                      form={formId}
                      variant={action.danger ? 'danger' : 'primary'}
                      loading={action.loading ?? false}
                      disabled={action.disabled}
                    >
                      {action.label}
                    </Button>
                  </span>
                )}
              </footer>
            )}
          </Primitive.Content>
        </Primitive.Overlay>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
