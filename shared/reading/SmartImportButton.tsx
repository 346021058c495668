import { ScanText } from 'lucide-react'
import { useState } from 'react'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { Button } from '~/shared/ui/Button'
import type { DocumentForm } from './SmartImportDialog'

const SmartImportDialog = promptPart(() => import('./SmartImportDialog').then((file) => file.SmartImportDialog))

/** Fills a form from a document. Nothing is fetched for it before it is pressed. */
export function SmartImportButton(form: DocumentForm) {
  const { t } = useTranslation('reading')
  const hasTexts = useTextsReady('reading')
  const [isOpen, setOpen] = useState(false)
  if (!hasTexts) return <div className="h-8 sm:col-span-2" />
  return (
    <div className="sm:col-span-2">
      <Button size="sm" icon={ScanText} onClick={() => setOpen(true)}>
        {t('smartImport.importFromDocument', 'Import from document')}
      </Button>
      {isOpen && <SmartImportDialog {...form} onClose={() => setOpen(false)} />}
    </div>
  )
}
