import { ChevronDown, Printer, ZoomIn } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { usePaperTemplate } from '~/modules/finance/services/invoiceDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { DocumentSheet } from '~/shared/documents/DocumentSheet'
import { drawDocument, drawPrintablePage } from '~/shared/documents/drawDocument'
import { printDocument } from '~/shared/documents/printDocument'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { records: DocumentRecords; isSample: boolean }

/** The latest invoice as it looks with what stands in the form. On small windows it folds into a strip. */
export function LiveInvoice({ records, isSample }: Props) {
  const { t } = useTranslation('ui-settings')
  const [isOpen, setOpen] = useState(false)
  const [isWhole, setWhole] = useState(false)
  const shown = useDeferredValue(records)
  const withTemplate = usePaperTemplate()
  const [dressed, html] = withTemplate(shown)
  // Each time: the words of its language may come later.
  const markup = drawDocument(dressed, html)
  const name = isSample
    ? t('document.sample', 'A sample invoice, until you have written your own')
    : t('document.latest', 'Your latest invoice')
  const print = () => void printDocument(() => drawPrintablePage(...withTemplate(records)))
  return (
    <section
      aria-label={name}
      className="flex max-h-[50dvh] min-h-11 flex-col border-b lg:order-last lg:block lg:max-h-none lg:min-h-0 lg:shrink-0 lg:w-[45%] lg:overflow-y-auto lg:border-s lg:border-b-0 lg:px-6 lg:pb-8"
    >
      <header className="flex h-11 shrink-0 items-center gap-1 px-4 lg:px-0">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="flex min-w-0 flex-1 items-center gap-1.5 text-start text-sm text-muted-foreground lg:pointer-events-none"
        >
          <ChevronDown size={16} aria-hidden className={classes('shrink-0 lg:hidden', isOpen && 'rotate-180')} />
          <span className="truncate">{name}</span>
        </button>
        <IconButton icon={ZoomIn} label={t('document.enlarge', 'Enlarge')} onClick={() => setWhole(true)} />
        <IconButton icon={Printer} label={t('sales:print.action', 'Print')} onClick={print} />
      </header>
      <div className={classes('min-h-0 overflow-y-auto px-4 pb-4 lg:block lg:px-0', !isOpen && 'hidden')}>
        <DocumentPreview
          title={t('sales:documentPreview', 'Document preview')}
          markup={markup}
          className="rounded-xs shadow-md"
        />
      </div>
      {isWhole && <DocumentSheet title={name} markup={markup} onPrint={print} onClose={() => setWhole(false)} />}
    </section>
  )
}
