/*
 * Shows a floating button whose icon and label follow editMode. It keeps no state: a press calls
 * onToggle, and the parent has to hand in the new mode. Its distance from the lower edge is put
 * together from both offsets.
 */
import { Check, Pencil } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { keepFocus } from '~/shared/writing/keepFocus'

type Props = {
  editMode: 'editing' | 'suggesting' | 'reading'
  onToggle: () => void
  /** From the lower edge of the window, without the keyboard. */
  bottomOffset?: number
  /**
   * Above 0 it replaces the inset of the screen: 300 gives 104 + 300 = 404px by default, while 0
   * adds the inset variable.
   */
  keyboardOffset?: number
}

/** Goes over from reading to writing, and back. */
export function MobileEditButton({ editMode, onToggle, bottomOffset = 104, keyboardOffset = 0 }: Props) {
  const { t } = useTranslation('editor')
  // Suggesting counts as writing too.
  const isWriting = editMode !== 'reading'
  const Icon = isWriting ? Check : Pencil
  return (
    <button
      type="button"
      aria-label={
        isWriting
          ? t('mobileEditFAB.finishEditing', 'Finish editing')
          : t('mobileEditFAB.editDocument', 'Edit document')
      }
      onClick={onToggle}
      // News appears above it.
      data-save-bar={isWriting ? 'tall' : ''}
      style={{
        bottom: `calc(${bottomOffset}px + ${keyboardOffset > 0 ? `${keyboardOffset}px` : 'var(--inset-bottom, 0px)'})`,
      }}
      className={classes(
        'fixed end-4 z-dock flex size-14 items-center justify-center rounded-full shadow-md transition-[bottom] duration-slow',
        'bg-primary text-primary-foreground',
      )}
      {...keepFocus}
    >
      <Icon size={22} aria-hidden />
    </button>
  )
}
