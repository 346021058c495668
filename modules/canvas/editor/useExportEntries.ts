import { useMutation } from '@tanstack/react-query'
import { FileText, Images } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import type { DownloadForm } from '~/modules/create/services/projects/useProjectDownload'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { useCanvasEditor } from './CanvasEditorContext'
import { tellExportRestriction } from './permissions/tellRestriction'

/** The whole design as files on the device, with all that was changed until now; nothing for whom it may not leave. */
export function useExportEntries(name: string): MenuEntry[] {
  const { t } = useTranslation('projects')
  const { designId, designPermissions, offersExport, saveDocument } = useCanvasEditor()
  const { mutate } = useMutation({
    mutationFn: async (form: DownloadForm) => {
      showToast({ kind: 'info', title: t('drawing', 'Preparing {{name}}…', { name }) })
      if ((await saveDocument('autosave')) === false)
        throw new Error(t('editor:export.unsaved', 'The latest changes could not be saved'))
      const { downloadDesign } = await import('~/modules/exchange/services/download/downloadDesign')
      if (!(await downloadDesign(designId, form))) throw new Error('The design is gone')
    },
    meta: { failureTitle: t('notDownloaded', 'The design could not be downloaded') },
  })
  const save = (form: DownloadForm) => () => (designPermissions.canExport ? mutate(form) : tellExportRestriction())
  if (!offersExport) return []
  return [
    { label: t('asPdf', 'PDF'), icon: FileText, onSelect: save('pdf') },
    { label: t('asFiles', 'Pictures'), icon: Images, onSelect: save('pictures') },
  ]
}
