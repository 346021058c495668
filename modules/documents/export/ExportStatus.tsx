import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { WorkStatus } from '~/shared/editor/frame/WorkStatus'
import { useObservable } from '~/shared/editor/observable'
import { SuggestionsQuestion } from './SuggestionsQuestion'

const PrintPreview = lazyWithRetry(() => import('./PrintPreview').then((file) => file.PrintPreview))

/** How far the file is that is being made. One writes on meanwhile. */
export function ExportStatus() {
  const { t } = useTranslation('editor')
  const { exporting, preview, asking, name } = useDocumentEditor()
  const now = useObservable(exporting)
  const file = useObservable(preview)
  const question = useObservable(asking)
  return (
    <>
      {now && (
        <WorkStatus title={now.title} label={t('ribbon.section.export', 'Export')} value={now.share} stop={now.stop} />
      )}
      {question && <SuggestionsQuestion {...question} />}
      <Suspense>{file && <PrintPreview file={file} name={name} onClose={() => preview.set(undefined)} />}</Suspense>
    </>
  )
}
