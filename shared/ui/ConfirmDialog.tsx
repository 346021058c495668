import { AlertDialog as Primitive } from 'radix-ui'
import { Button } from './Button'
import { useFocusReturn } from './useFocusReturn'
import { useWayBack } from './useWayBack'

type Props = {
  /** Asks and names the thing: "Delete Autumn glazes?" */
  title: string
  /** What will be lost or who is affected. */
  text: string
  /** The verb of the title. */
  action: string
  onConfirm: () => void
  onClose: () => void
  /** What says no, where that is more than closing the question. */
  no?: string
  onRefuse?: () => void
  isOpen?: boolean
  loading?: boolean
  /** Off for a step that is serious but deletes nothing. */
  danger?: boolean
}

/** Only before what cannot be undone; everything else is done at once and offers Undo. */
export function ConfirmDialog({
  title,
  text,
  action,
  onConfirm,
  onClose,
  no,
  onRefuse,
  isOpen = true,
  loading = false,
  danger = true,
}: Props) {
  const wayBack = useWayBack(action)
  const { remember, leadBack } = useFocusReturn()
  return (
    <Primitive.Root open={isOpen} onOpenChange={(next) => !next && onClose()}>
      <Primitive.Portal>
        <Primitive.Overlay className="fixed inset-0 z-modal flex animate-fade items-end justify-center bg-scrim data-[state=closed]:animate-leave sm:items-center sm:p-6">
          <Primitive.Content
            aria-modal
            onOpenAutoFocus={remember}
            onCloseAutoFocus={leadBack}
            className="w-full animate-sheet-up rounded-t-xl bg-popover p-6 pb-[max(1.5rem,var(--safe-area-inset-bottom))] text-popover-foreground shadow-lg outline-none sm:w-[400px] sm:animate-pop sm:rounded-xl"
          >
            <Primitive.Title className="heading text-xl wrap-break-word">{title}</Primitive.Title>
            <Primitive.Description className="mt-2 text-sm text-muted-foreground">{text}</Primitive.Description>
            <footer className="mt-6 flex flex-wrap justify-end gap-2">
              <Primitive.Cancel asChild>
                <Button>{wayBack}</Button>
              </Primitive.Cancel>
              {no && <Button onClick={onRefuse}>{no}</Button>}
              <Button variant={danger ? 'danger' : 'primary'} loading={loading} onClick={onConfirm}>
                {action}
              </Button>
            </footer>
          </Primitive.Content>
        </Primitive.Overlay>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
