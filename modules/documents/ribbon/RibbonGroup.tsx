import { ChevronDown, type LucideIcon } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { keepFocus } from '~/shared/writing/keepFocus'
import { RibbonButton } from './RibbonButton'

type Props = {
  /** Below its buttons. */
  label: string
  /** On a narrow window the group is one button with this sign, which opens it. */
  folded?: { icon: LucideIcon; below: keyof typeof widths }
  /** The last one of its tab has no line behind it. */
  last?: boolean
  children: ReactNode
}

/** How much room the band needs for the group to stand open. */
const widths = {
  full: { open: 'hidden @min-[1700px]:flex', folded: '@min-[1700px]:hidden' },
  broad: { open: 'hidden @min-[1350px]:flex', folded: '@min-[1350px]:hidden' },
  large: { open: 'hidden @min-[1200px]:flex', folded: '@min-[1200px]:hidden' },
  wide: { open: 'hidden @min-[1040px]:flex', folded: '@min-[1040px]:hidden' },
  medium: { open: 'hidden @min-[900px]:flex', folded: '@min-[900px]:hidden' },
}

/** Some buttons of the ribbon that belong together, with their name. */
export function RibbonGroup({ label, folded, last, children }: Props) {
  const { editor } = useDocumentEditor()
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    if (!isOpen) return undefined
    // The focus stays in the text: whoever writes on there is done here.
    const text = editor.view.dom
    const close = () => setOpen(false)
    text.addEventListener('keydown', close)
    return () => text.removeEventListener('keydown', close)
  }, [editor, isOpen])
  const edge = last ? '' : 'border-e'
  const place = folded && widths[folded.below]
  return (
    <>
      <fieldset
        aria-label={label}
        className={`${place?.open ?? 'flex'} ${edge} my-1 shrink-0 flex-col items-center px-3 first:ps-0`}
      >
        <div className="flex flex-1 items-center gap-2">{children}</div>
        <span aria-hidden className="text-2xs text-subtle-foreground">
          {label}
        </span>
      </fieldset>
      {folded && (
        <div className={`${place?.folded} ${edge} my-1 flex shrink-0 items-center px-2`}>
          <FieldPopover
            isOpen={isOpen}
            onClose={() => setOpen(false)}
            label={label}
            field={
              <RibbonButton
                icon={folded.icon}
                label={label}
                caret={ChevronDown}
                aria-expanded={isOpen}
                onClick={() => setOpen(!isOpen)}
              />
            }
          >
            {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the buttons are within */}
            <div className="flex items-center gap-2" {...keepFocus}>
              {children}
            </div>
          </FieldPopover>
        </div>
      )}
    </>
  )
}
