import { useMutation } from '@tanstack/react-query'
import { FileText, Images, Printer } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMissingApprovals } from '~/modules/create/services/projects/useDesignGate'
import { tellWhile } from '~/modules/create/services/projects/tellWhile'
import { useObservable } from '~/shared/editor/observable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useCanvasEditor } from './CanvasEditorContext'
import { useHandOut, useOffered } from './HandingOut'

type DownloadForm = 'pdf' | 'pictures'

/** The formats of a template that each of our forms stands for. */
const formats: Record<DownloadForm, string[]> = { pdf: ['pdf'], pictures: ['pictures', 'jpg', 'jpeg', 'png'] }

/** The whole design as files on the device and on paper, with all that was changed until now; nothing for whom it may not leave. */
export function useExportEntries(name: string): MenuEntry[] {
  const { t } = useTranslation('projects')
  const { design, designId, designPermissions, saveDocument } = useCanvasEditor()
  const handOut = useHandOut()
  const offered = useOffered()
  const { template_export_settings } = useObservable(design.metadata)
  const { exportRequiresApproval, printRequiresApproval } = designPermissions
  const { mutate } = useMutation({
    mutationFn: async (form: DownloadForm | 'paper') => {
      const isDone = await tellWhile(t('drawing', 'Preparing {{name}}…', { name }), async () => {
        if ((await saveDocument('autosave')) === false)
          throw new Error(t('editor:export.unsaved', 'The latest changes could not be saved'))
        return form === 'paper'
          ? (await import('~/modules/canvas/export/printDesign')).printDesign({ id: designId })
          : (await import('~/shared/files/saveFiles')).saveFiles(
              await (await import('~/modules/canvas/export/downloadDesign')).downloadDesign({ id: designId }, form),
            )
      })
      if (!isDone) throw new Error('The design is gone')
    },
    meta: { failureTitle: t('notDownloaded', 'The design could not be downloaded') },
  })
  const isMissing = useMissingApprovals(designId, { download: exportRequiresApproval, print: printRequiresApproval })
  const note = (act: 'download' | 'print') =>
    isMissing(act) ? t('templates:needsApproval', 'Needs approval') : undefined
  const isOffered = (form: DownloadForm) => {
    if (!offered.files) return false
    const allowed = design.projectType === 'template' ? undefined : template_export_settings?.allowedFormats
    return !allowed?.length || formats[form].some((format) => allowed.includes(format))
  }
  const save = (form: DownloadForm) => ({
    text: note('download'),
    onSelect: () => handOut('download', () => mutate(form)),
  })
  const entries: MenuEntry[] = [
    isOffered('pdf') && { label: t('asPdf', 'PDF'), icon: FileText, ...save('pdf') },
    isOffered('pictures') && { label: t('asFiles', 'Pictures'), icon: Images, ...save('pictures') },
    offered.paper && {
      label: t('print', 'Print'),
      icon: Printer,
      text: note('print'),
      onSelect: () => handOut('print', () => mutate('paper')),
    },
  ]
  return entries.filter((entry) => entry !== false)
}
