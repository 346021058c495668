/*
 * Frames the website import form as a dialog and passes its beginning and end on to the caller.
 * The introduction stands in the dialog's own text, so the form is told to leave out its copy.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { WebsiteImportForm } from './WebsiteImportForm'

type Props = { open: boolean; onOpenChange: (isOpen: boolean) => void; onBegin?: () => void; onDone?: () => void }

/** Reads a public website into the wiki. */
export function ImportWebsiteDialog({ open, onOpenChange, onBegin, onDone }: Props) {
  const { t } = useTranslation('kb')
  // Runs when the import has succeeded. Closing by hand calls `onOpenChange` alone, so `onDone`
  // does not stand for a mere close.
  const done = () => {
    onOpenChange(false)
    onDone?.()
  }
  return (
    <Dialog
      title={t('i18n.importWebsiteTitle', 'Import from Website')}
      text={t(
        'website.intro',
        'Crawl a website and turn each page into knowledge base pages your AI can use. Re-run anytime to refresh — it replaces the pages from that site.',
      )}
      isOpen={open}
      onClose={() => onOpenChange(false)}
    >
      <WebsiteImportForm hasIntro={false} onBegin={onBegin} onDone={done} />
    </Dialog>
  )
}
