import { useRef, useState, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'

type Props = {
  /** "New Deal" */
  title: string
  /** "Create deal" */
  action: string
  /** Nothing is created before it is right, and it begins again for the next record. */
  form?: { check: () => boolean; reset: () => void }
  /**
   * Creates the record; undefined where something is still lacking. Failures are told by the mutation. The id stays until
   * one is made: whoever tries again after a lost answer gets the same record.
   */
  onCreate: (id: string) => Promise<unknown> | undefined
  /** After a record was made that was not the last one, where more is to be done than to empty the form. */
  onAnother?: () => void
  /** There is no next one, as where it carries something out that is done then. */
  isSingle?: boolean
  onClose: () => void
  /** What goes along, as a file, is still on its way. */
  isWaiting?: boolean
  children: ReactNode
}

/** The dialog in which a record is made, and the next one at once if somebody wants to. */
export function CreateDialog({
  title,
  action,
  form,
  onCreate,
  onAnother = form?.reset,
  isSingle,
  onClose,
  isWaiting,
  children,
}: Props) {
  const { t } = useTranslation('common')
  const [hasMore, setHasMore] = useState(false)
  const [isBusy, setBusy] = useState(false)
  const [id, setId] = useState(() => crypto.randomUUID())
  const fields = useRef<HTMLDivElement>(null)

  async function create() {
    if (form && !form.check()) return
    const created = onCreate(id)
    if (!created) return
    const before = document.activeElement
    setBusy(true)
    const isMade = await created.then(
      () => true,
      () => false,
    )
    // Nothing can be focused in the fields while they rest.
    flushSync(() => setBusy(false))
    if (!isMade) {
      if (before instanceof HTMLElement) before.focus()
      return
    }
    setId(crypto.randomUUID())
    if (!hasMore) return onClose()
    onAnother?.()
    fields.current?.querySelector<HTMLElement>('input, textarea')?.focus()
  }

  return (
    <Dialog
      title={title}
      recordId={id}
      onClose={onClose}
      action={{ label: action, onClick: () => void create(), loading: isBusy || isWaiting }}
      footer={
        !isSingle && <Checkbox label={t('createAnother', 'Create another')} value={hasMore} onChange={setHasMore} />
      }
    >
      {/* What is typed before the form begins again would be lost. */}
      <div ref={fields} inert={isBusy && hasMore} className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
        {children}
      </div>
    </Dialog>
  )
}
