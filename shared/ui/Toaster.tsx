import { CircleAlert, CircleCheck, Info, LucideProvider, X } from 'lucide-react'
import type { ReactElement } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Toaster as Stack, toast as stack } from 'sonner'
import { Button } from './Button'
import { classes } from './classes'
import { IconButton } from './IconButton'
import type { Toast } from './showToast'
import { useReadingDirection } from './useReadingDirection'

const icons = {
  done: { icon: CircleCheck, color: 'text-green-text' },
  info: { icon: Info, color: 'text-blue-text' },
  error: { icon: CircleAlert, color: 'text-red-text' },
}

function ToastCard({ toast, onClose }: { toast: Toast; onClose: () => void }) {
  const { t } = useTranslation('common')
  const { title, text, action, closeLabel, kind = 'done' } = toast
  const { icon: Icon, color } = icons[kind]
  return (
    <div
      role={kind === 'error' ? 'alert' : 'status'}
      className="flex w-full flex-wrap items-start gap-x-3 gap-y-2 rounded-lg bg-popover py-2.5 ps-3.5 pe-2.5 font-sans text-popover-foreground shadow-md sm:w-90"
    >
      <Icon size={18} className={classes('mt-px shrink-0', color)} aria-hidden />
      <span className="min-w-0 flex-1 text-sm wrap-break-word">
        <span className="block font-medium">{title}</span>
        {text && <span className="block whitespace-pre-line text-muted-foreground">{text}</span>}
      </span>
      {(closeLabel || action) && (
        // Two buttons beside the words would leave them a column of one or two.
        <span className={classes('flex shrink-0 gap-1', closeLabel && 'basis-full justify-end')}>
          {closeLabel && (
            <Button variant="ghost" size="xs" onClick={onClose}>
              {closeLabel}
            </Button>
          )}
          {action && (
            <Button
              variant="soft"
              size="xs"
              onClick={() => {
                onClose()
                action.onClick()
              }}
            >
              {action.label}
            </Button>
          )}
        </span>
      )}
      {kind === 'error' && <IconButton icon={X} size="xs" label={t('close', 'Close')} onClick={onClose} />}
    </div>
  )
}

/**
 * Beside a panel or a mail at the window's end and above the tab bar, whose sizes stand on the root. Where a panel takes the whole
 * window, above its foot. The bar that saves a form stays in reach, too, and so do the buttons of a dialog.
 */
const place = {
  bottom:
    'calc(1rem + max(var(--dialog-foot, 0px), var(--shell-tabbar-h, var(--inset-bottom, 0px)) + var(--shell-dock-foot, 0px) + var(--save-bar-h, 0px)))',
  right: 'calc(1rem + var(--shell-dock-w, 0px) + var(--composer-w, 0px) + var(--phone-w, 0px))',
  left: 'calc(1rem + var(--shell-dock-w, 0px) + var(--composer-w, 0px) + var(--phone-w, 0px))',
}

function ToastHost() {
  const { t } = useTranslation('common')
  const direction = useReadingDirection()
  return (
    <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
      <Stack
        position={direction === 'rtl' ? 'bottom-left' : 'bottom-right'}
        dir={direction}
        visibleToasts={5}
        expand
        gap={8}
        offset={place}
        mobileOffset={{ ...place, left: '1rem', right: '1rem' }}
        containerAriaLabel={t('toasts', 'Notifications')}
        className="z-toast! pointer-events-auto"
      />
    </LucideProvider>
  )
}

let host: HTMLElement | undefined

function openHost(): void {
  if (host?.isConnected) return
  host = document.body.appendChild(document.createElement('div'))
  const root = createRoot(host)
  // The stack must listen before it is given its first toast.
  flushSync(() => root.render(<ToastHost />))
  // A dialog that opens while a toast is up has come to its place then.
  document.addEventListener('animationend', measureDialog)
}

/**
 * What is up, by the ids that the application gives, under the names that the stack knows. A name is used once: whatever the stack
 * is told of a toast that is still leaving is gone with that.
 */
const names = new Map<string, string>()

function nameOf(id: string): string {
  const name = names.get(id) ?? crypto.randomUUID()
  names.set(id, name)
  return name
}

/** Tells when it has become higher or lower. */
function SizedCard({ card, onResize }: { card: ReactElement; onResize: () => void }) {
  const follow = (element: HTMLDivElement | null) => {
    let height = element?.offsetHeight
    const watching = new ResizeObserver(() => {
      if (element?.offsetHeight === height) return
      height = element?.offsetHeight
      onResize()
    })
    if (element) watching.observe(element)
    return () => watching.disconnect()
  }
  return <div ref={follow}>{card}</div>
}

/** Shows a card of its own among the toasts, until it is taken away: for work that goes on over several pages. */
export function addCard(id: string, card: ReactElement): void {
  openHost()
  const name = nameOf(id)
  // The stack measures what it is given anew, and makes room for it.
  const show = () => {
    if (names.get(id) !== name) return
    const sized = () => <SizedCard card={card} onResize={show} />
    stack.custom(sized, { id: name, duration: Infinity, unstyled: true, dismissible: false })
  }
  show()
}

let followed: { dialog: Element; watching: ResizeObserver } | undefined

/** A dialog that grows below a toast, as by what is wrong in its fields, would bring its buttons there. */
function followDialog(dialog: Element | null | undefined): void {
  if (dialog === followed?.dialog) return
  followed?.watching.disconnect()
  followed = dialog ? { dialog, watching: new ResizeObserver(measureDialog) } : undefined
  followed?.watching.observe(followed.dialog)
}

/** Room for a toast of four lines above a dialog. */
const toastRoom = 130

/**
 * Tells the styles how high the buttons of an open dialog stand, where these reach into the corner of the toasts. On phones a toast would
 * lie over the fields of which it speaks: it stands above the whole dialog, if there is room.
 */
function measureDialog(): void {
  const buttons = document.querySelector('[role="dialog"] > footer')
  followDialog(buttons?.parentElement)
  const dialog = buttons?.parentElement?.getBoundingClientRect()
  const isAbove = dialog && innerWidth < 768 && dialog.top > toastRoom
  const foot = isAbove ? dialog : buttons?.getBoundingClientRect()
  const isMirrored = document.documentElement.dir === 'rtl'
  const reachesCorner = foot && (isMirrored ? foot.left < 376 : foot.right > innerWidth - 376)
  const height = reachesCorner && foot.bottom > innerHeight - 150 ? innerHeight - foot.top : 0
  document.documentElement.style.setProperty('--dialog-foot-top', `${height}px`)
}

export function addToast({ id, ...toast }: Toast & { id: string }): void {
  openHost()
  measureDialog()
  const duration = toast.duration ?? (toast.kind === 'error' ? Infinity : toast.action ? 8000 : 4000)
  // It may lie over the button that somebody wants next.
  const isWords = toast.kind !== 'error' && !toast.action && !toast.closeLabel
  const name = nameOf(id)
  const forget = () => names.get(id) === name && names.delete(id)
  const close = () => {
    forget()
    stack.dismiss(name)
  }
  const end = () => {
    forget()
    toast.onClose?.()
  }
  stack.custom(() => <ToastCard toast={toast} onClose={close} />, {
    id: name,
    duration,
    unstyled: true,
    className: isWords ? 'pointer-events-none' : undefined,
    onDismiss: end,
    onAutoClose: end,
  })
}

export function removeToast(id: string): void {
  const name = names.get(id)
  names.delete(id)
  // The stack puts a toast up by a timer, too, and can't take away what is not up yet.
  if (name) setTimeout(() => stack.dismiss(name))
}
