/*
 * A text field that takes a name in place and reports back once, with either `onSubmit` or
 * `onCancel`. Enter and leaving the field finish it, Escape and the cross cancel it. These events
 * can follow one another, so `isDone` lets the first one decide.
 */
import { Folder, Tag, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { typeAhead } from '~/shared/writing/typeAhead'
import { treeIndent } from '~/shared/ui/treeIndent'

type Props = {
  /** Of what is renamed; a new folder or label has none yet. */
  initialValue?: string
  isLabel?: boolean
  /** How deep a new folder lies. */
  depth?: number
  onSubmit: (name: string) => void
  onCancel: () => void
}

/** The name of a folder or a label, typed where it stands. */
export function FolderNameInput({ initialValue = '', isLabel = false, depth = 0, onSubmit, onCancel }: Props) {
  const { t } = useTranslation('comms')
  // A ref and not state, because the next event must see the change at once, without a render
  // between. Enter may be followed by a blur when the field is removed, which would submit the
  // name a second time.
  const isDone = useRef(false)
  const finish = (text: string) => {
    if (isDone.current) return
    isDone.current = true
    // Spaces around the name are dropped. An empty or unchanged name counts as cancelling, so
    // nothing is saved for it.
    const name = text.trim()
    if (name && name !== initialValue) onSubmit(name)
    else onCancel()
  }
  const Icon = isLabel ? Tag : Folder
  return (
    <div className="flex h-8 items-center gap-2.5 pe-1" style={{ paddingInlineStart: 8 + treeIndent(depth) }}>
      <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
      <input
        aria-label={t('mailSidebar.folderNamePlaceholder', 'Folder name')}
        placeholder={isLabel ? t('labelName', 'Label name') : t('mailSidebar.folderNamePlaceholder', 'Folder name')}
        defaultValue={initialValue}
        maxLength={80}
        ref={(field) => {
          // This function is new on each render, so React calls it again each time. The mark on
          // the element makes the focus and selection happen once; otherwise a redraw would select
          // the text while someone types.
          if (!field || field.dataset.begun) return
          field.dataset.begun = 'yes'
          typeAhead()
          // The menu that asked for it gives the focus back to its button first.
          setTimeout(() => {
            field.focus()
            field.select()
          }, 50)
        }}
        onKeyDown={(event) => {
          if (event.key === 'Enter') finish(event.currentTarget.value)
          if (event.key !== 'Escape') return
          // Keeps Escape from also reaching handlers further up. `isDone` is set before
          // `onCancel`, so that a blur caused by the field's removal does not submit the text.
          event.stopPropagation()
          isDone.current = true
          onCancel()
        }}
        onBlur={(event) => finish(event.currentTarget.value)}
        className="h-7 min-w-0 flex-1 rounded-sm border border-primary bg-card px-1.5 text-sm outline-none pointer-coarse:text-lg"
      />
      {!initialValue && (
        <IconButton
          icon={X}
          size="xs"
          label={t('common:cancel', 'Cancel')}
          onPointerDown={(event) => event.preventDefault()}
          onClick={() => {
            // The button prevents the default of the pointer press, which keeps the focus in the
            // field. Otherwise the blur would come before the click and submit the name that was
            // to be cancelled.
            isDone.current = true
            onCancel()
          }}
        />
      )}
    </div>
  )
}
