/*
 * Pairs a button that toggles a list with a small arrow that opens a grid of looks for it. Both
 * read the list at the selection through one useTextPart value and change it through the functions
 * of listLooks; only whether the popover is open is local state. All the buttons spread keepFocus,
 * as they act on the selection in the text.
 */
import { ChevronDown, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ListName } from '~/modules/documents/schema/listCommands'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { classes } from '~/shared/ui/classes'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { IconButton } from '~/shared/ui/IconButton'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { listLookAt, listLooks, pickListLook, toggleList } from './listLooks'

type Props = { name: ListName; icon: LucideIcon; label: string; looksLabel: string }

/** Turns a list on and off, and chooses how it is marked. */
export function ListButton({ name, icon, label, looksLabel }: Props) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const [isOpen, setOpen] = useState(false)
  // One string carries both the kind of list and its look, divided by a space: "bulletList disc"
  // would give kind "bulletList" and look "disc". Without a space, look is undefined, so a look
  // must not contain spaces itself.
  const [kind, look] = useTextPart(editor, listLookAt).split(' ')
  const pick = (next: Parameters<typeof pickListLook>[2]) => {
    pickListLook(editor, name, next)
    setOpen(false)
  }
  return (
    <span className="flex">
      <IconButton
        size="sm"
        icon={icon}
        label={label}
        aria-pressed={kind === name}
        onClick={() => toggleList(editor, name)}
        {...keepFocus}
      />
      <FieldPopover
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        label={looksLabel}
        field={
          <button
            type="button"
            aria-label={looksLabel}
            aria-haspopup="dialog"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="flex h-7 w-4 items-center pointer-coarse:w-8 justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground"
            {...keepFocus}
          >
            <ChevronDown size={12} aria-hidden />
          </button>
        }
      >
        <div className="grid w-56 grid-cols-3 gap-1.5">
          {[{ sample: t('ribbon.noList', 'None') }, ...listLooks[name]].map((offered) => {
            // A look is known by its style or, failing that, its scheme. The None entry has
            // neither, so its value is undefined; that gives it the key "none" and makes the click
            // pass "none" instead of the entry.
            const value = 'style' in offered || 'scheme' in offered ? (offered.style ?? offered.scheme) : undefined
            // The kind is compared too, so a look of a numbered list cannot mark an entry among
            // the bullets. The check for undefined keeps None from matching when the text has no
            // look either.
            const isChosen = kind === name && value !== undefined && value === look
            return (
              <button
                key={value ?? 'none'}
                type="button"
                aria-pressed={isChosen}
                onClick={() => pick(value ? offered : 'none')}
                className={classes(
                  'h-9 rounded-md border px-1 text-sm whitespace-nowrap hover:bg-hover',
                  isChosen && 'border-primary bg-primary-soft',
                )}
                {...keepFocus}
              >
                {offered.sample}
              </button>
            )
          })}
        </div>
      </FieldPopover>
    </span>
  )
}
