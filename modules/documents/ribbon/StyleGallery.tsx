import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { classes } from '~/shared/ui/classes'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { IconButton } from '~/shared/ui/IconButton'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { applyParagraphStyle, type ParagraphStyle, paragraphStyleAt, paragraphStyles } from './paragraphStyles'
import { StyleSample } from './StyleSample'

const inView = 4

/** The kinds of paragraphs as they look, the one at the caret marked. */
export function StyleGallery() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const [isOpen, setOpen] = useState(false)
  const current = useTextPart(editor, paragraphStyleAt)
  const sample = (style: ParagraphStyle) => (
    <button
      key={style.id}
      type="button"
      aria-pressed={style === current}
      onClick={() => {
        applyParagraphStyle(editor, style)
        setOpen(false)
      }}
      className={classes(
        'h-13 w-22 overflow-hidden rounded-md border bg-white',
        style === current ? 'border-primary ring-1 ring-primary' : 'hover:border-input',
      )}
      {...keepFocus}
    >
      <StyleSample style={style} scale={style.sizePt > 12 ? 0.6 : 0.85} />
    </button>
  )
  const first = paragraphStyles.slice(0, inView)
  // The chosen one is always in view.
  if (!first.includes(current)) first[inView - 1] = current
  return (
    <div className="flex items-center gap-2">
      {first.map(sample)}
      <FieldPopover
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        label={t('ribbon.allStyles', 'All styles')}
        field={
          <IconButton
            size="xs"
            icon={ChevronDown}
            label={t('ribbon.allStyles', 'All styles')}
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            {...keepFocus}
          />
        }
      >
        <div className="grid grid-cols-3 gap-2">{paragraphStyles.map(sample)}</div>
      </FieldPopover>
    </div>
  )
}
